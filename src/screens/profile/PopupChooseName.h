#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Text;
}

namespace zarn {

class NetworkManager;
class NicknameGenerator;

struct ChooseNameProperties {
    // After the screen has closed, if the name was taken.
    engine::Callback<> onNameChanged = {};
};

// Proposes names until the player likes one. Nobody types here, so every name is fit to be seen by others.
class PopupChooseName : public PopupWith<ChooseNameProperties> {
public:
    using PopupWith::Open;
    void Open() override;

    std::string GetName() const;
    void SetName(const std::string& name);
    void RegenerateName();
    void Save();

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void OnSaved();

    engine::Ref<engine::Text> m_name;
    std::vector<engine::Ref<engine::Button>> m_interactiveButtons;
    // A player without a name cannot keep the old one.
    engine::Ref<engine::SceneObject> m_saveOnlyContent;
    engine::Ref<engine::SceneObject> m_saveOrCancelContent;
    BOOST_DESCRIBE_CLASS(
        PopupChooseName, (Popup), (), (), (m_name, m_interactiveButtons, m_saveOnlyContent, m_saveOrCancelContent, RegenerateName, Save))

    NicknameGenerator* m_nicknameGenerator = nullptr;
    NetworkManager* m_networkManager = nullptr;
};

}
