#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "foundation/definitions/CharacterType.h"
#include "services/levels/LevelInfoConfig.h"

namespace engine {
class Templates;
}

namespace zarn {

class CharacterConfig;
class CharacterDatabase;
class IAudioWrapper;
class ILocalization;
class PreLevelCharSelectionButton;

// Lets the player choose who comes along into a level: a shooter and an opponent, of those that the level offers. The choice is kept by
// the CharacterDatabase.
class CharacterSelection : public engine::Component {
public:
    // Chooses who suits the level, unless the player tries the same one again, and shows everybody. Called once.
    virtual void CreateCharacterButtons(const LevelInfoConfig::LevelMetaData& level, bool sameLevelAsLastTime);
    // Runs whenever the player has chosen somebody else.
    void SetOnSelectionChanged(engine::Callback<> onSelectionChanged) { m_onSelectionChanged = std::move(onSelectionChanged); }

protected:
    void Inject(engine::Container& container) override;

    // Those in front of the catapult, or those behind it.
    struct Side {
        CharacterPosition position = CharacterPosition::None;
        engine::Ref<engine::SceneObject> buttonRoot{};
        engine::Ref<PreLevelCharSelectionButton> selected{};
        BOOST_DESCRIBE_CLASS(Side, (), (buttonRoot), (), ())
    };

    void SetupButton(PreLevelCharSelectionButton& button, const CharacterConfig& config, bool recommended, bool showLevel) const;
    PreLevelCharSelectionButton& CreateButton(const CharacterConfig& config, Side& side, bool recommended, bool active, bool showLevel);
    void ReportChange() const { m_onSelectionChanged(); }

    static const std::vector<CharacterType>& GetListed(const LevelInfoConfig::LevelMetaData& level, const Side& side);
    static CharacterType GetRecommended(const LevelInfoConfig::LevelMetaData& level, const Side& side);
    const std::vector<const CharacterConfig*>& GetCharacters(const Side& side) const;
    std::string GetActiveCharacter(const Side& side) const;
    void SetActiveCharacter(const Side& side, const std::string& id);

    Side& GetTirlos() { return m_tirlos; }
    Side& GetGrobs() { return m_grobs; }
    engine::Templates& GetTemplates() const { return *m_templates; }
    CharacterDatabase& GetCharacterDatabase() const { return *m_characterDatabase; }

private:
    void CreateButtons(Side& side, const LevelInfoConfig::LevelMetaData& level);
    void AutoPickCharacter(const LevelInfoConfig::LevelMetaData& level, bool sameLevelAsLastTime, const Side& side);
    std::vector<const CharacterConfig*> GetCharactersToShow(const LevelInfoConfig::LevelMetaData& level, const Side& side) const;
    void OnCharacterSelected(Side& side, PreLevelCharSelectionButton& button, const CharacterConfig& config);

    engine::TemplateName m_button;
    Side m_tirlos{.position = CharacterPosition::Left};
    Side m_grobs{.position = CharacterPosition::Right};
    BOOST_DESCRIBE_CLASS(CharacterSelection, (Component), (), (), (m_button, m_tirlos, m_grobs))

    engine::Templates* m_templates = nullptr;
    CharacterDatabase* m_characterDatabase = nullptr;
    const ILocalization* m_localization = nullptr;
    IAudioWrapper* m_audio = nullptr;
    engine::Callback<> m_onSelectionChanged;
};

}
