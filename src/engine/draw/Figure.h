#pragma once
#include "engine/draw/FigurePlayer.h"
#include "engine/draw/ILayered.h"
#include "engine/scene/Component.h"
#include "engine/scene/ITinted.h"

namespace engine {

class Figures;
class Picture;
class Pictures;

// Shows a cut-out figure, whose feet stand where its object is, and plays its clips. In a template:
//
//     "Figure": {"skin": "art/figures/skins/kavu", "starts": "IDLE"}
class Figure : public Component, public ITinted, public ILayered, public FigurePlayer {
public:
    // Figures has the skins by name. One of another rig begins anew, with nothing to play.
    void SetSkin(std::shared_ptr<const FigureSkin> skin);

    const Color& GetColor() const { return m_color; }
    void SetColor(const Color& color) override { m_color = color; }
    float GetAlpha() const override { return m_color.a; }
    void SetAlpha(float alpha) override { m_color.a = alpha; }
    int GetLayer() const override { return m_layer; }
    void SetLayer(int layer) override { m_layer = layer; }
    void SetOrder(int order) override { m_order = order; }

    // Otherwise it goes on only when somebody calls Advance, as a cutscene does that keeps its own time.
    void SetAutomatic(bool automatic) { m_automatic = automatic; }

protected:
    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnAnimate() override;
    void OnDraw(Painter& painter) override;

private:
    struct Worn {
        const Picture* picture = nullptr;
        // Where it lies on the resting figure.
        Rect area;
    };

    std::shared_ptr<const FigureSkin> m_skin;
    // Loops whenever the object becomes active.
    ClipName m_starts;
    // Lies on the ground under the figure, and stays there when it jumps.
    ImageName m_shadow;
    Color m_color;
    bool m_automatic = true;
    // Goes on while the game's time stands still.
    bool m_realTime = false;
    int m_layer = 0;
    int m_order = 0;
    BOOST_DESCRIBE_CLASS(Figure, (Component), (), (), (m_skin, m_starts, m_shadow, m_color, m_automatic, m_realTime, m_layer, m_order))

    Figures* m_figures = nullptr;
    Pictures* m_pictures = nullptr;
    std::unordered_map<Name, Worn> m_wears;
};

}
