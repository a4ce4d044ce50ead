/*
 * Works out which pairs of friends are worth trying on a level. Friends holds those who can be
 * chosen and answers who is recommended or best grown; Take turns a chosen pair into a Crew with a
 * name and the boosters for their levels. FindCrews asks in three ways and uses the name to drop
 * pairs that came up before.
 */
#include "tests/bench/judge/Crew.h"
#include "engine/core/Enumeration.h"
#include "engine/core/RecordCode.h"
#include "level/BoosterConfigs.h"
#include "meta/characters/CharacterConfig.h"

template struct engine::Record<zarn::PlayersByLevel>;

namespace zarn {

namespace {

// Those whom somebody can take along, each with the level that he has reached.
class Friends {
public:
    // The levels are a copy, because two entries are erased from it. The characters are only
    // referred to and must outlive this object.
    Friends(std::map<CharacterType, int> levels, const std::vector<CharacterConfig>& characters)
        : m_levels(std::move(levels))
        , m_characters(characters)
    {
        // Erased once here, so that none of the choices below has to leave them out itself.
        m_levels.erase(CharacterType::TirloNavra);
        m_levels.erase(CharacterType::GrobVorrik);
    }

    // As the screen before a level proposes: the recommended one, or else the first that suits it. None when nobody is there.
    CharacterType GetRecommended(CharacterType recommended, const std::vector<CharacterType>& suited) const
    {
        if (m_levels.contains(recommended))
            return recommended;
        // The order of suited decides, not the level reached: a friend at level 1 who stands first
        // comes before one at level 9.
        const auto known = std::ranges::find_if(suited, [this](CharacterType type) { return m_levels.contains(type); });
        return known == suited.end() ? CharacterType::None : *known;
    }
    // The first of equals.
    CharacterType GetBestGrown(const std::vector<CharacterType>& candidates) const
    {
        CharacterType best = CharacterType::None;
        // Only a higher level replaces the best so far. Levels 3, 5, 5 give the second candidate;
        // candidates whom nobody has met are passed over, and if none is left the result is None.
        for (const CharacterType type : candidates)
            if (m_levels.contains(type) && (best == CharacterType::None || m_levels.at(type) > m_levels.at(best)))
                best = type;
        return best;
    }
    // In the order of the map's keys, which is that of the enumerators; for GetBestGrown this
    // settles who is first of equals.
    std::vector<CharacterType> GetAll(bool (*isOnSide)(CharacterType)) const
    {
        std::vector<CharacterType> all;
        for (const auto& [type, level] : m_levels)
            if (isOnSide(type))
                all.push_back(type);
        return all;
    }

    // Each of the two has to be None or one of m_levels, since at() throws for others. A missing
    // partner leaves his side empty and adds nothing to the name, so two missing ones give an
    // empty name.
    Crew Take(CharacterType tirlo, CharacterType grob) const
    {
        Crew crew{.characters = {.left = GetCharacter(tirlo), .right = GetCharacter(grob)}};
        for (const CharacterType type : {tirlo, grob})
            if (type != CharacterType::None)
                crew.name += (crew.name.empty() ? "" : ", ") + std::string(engine::GetEnumeratorName(type)) + ' ' + std::to_string(m_levels.at(type));
        // Looked up apart from the pair: his config is set whenever he is among the friends, even
        // if he is not the one taken along.
        if (const auto tolk = m_levels.find(CharacterType::GrobTolk); tolk != m_levels.end())
            crew.characters.tolk = GetConfig(CharacterType::GrobTolk).GetLevelConfig(tolk->second);
        return crew;
    }

private:
    // Expects an entry for the type in m_characters; the result of the search is used without a
    // test for the end.
    const CharacterConfig& GetConfig(CharacterType type) const { return *std::ranges::find(m_characters, type, &CharacterConfig::GetCharacter); }
    LevelCharacters::Character GetCharacter(CharacterType type) const
    {
        if (type == CharacterType::None)
            return {};
        return {.type = type, .boosterConfig = BoosterConfigs::Get(GetConfig(type), m_levels.at(type))};
    }

    std::map<CharacterType, int> m_levels;
    const std::vector<CharacterConfig>& m_characters;
};

}

std::vector<Crew> FindCrews(
    const LevelInfoConfig::LevelMetaData& level, const std::map<CharacterType, int>& friends, const std::vector<CharacterConfig>& characters)
{
    const Friends known(friends, characters);
    std::vector<Crew> crews;
    // A name holds both types and their levels, so equal names mean equal crews, and the earlier
    // one stays. If all three ways lead to the same pair, one crew comes out; with no friends at
    // all it is one crew with an empty name.
    for (Crew& crew : std::array{
             known.Take(known.GetRecommended(level.recommendedTirlo, level.tirlos), known.GetRecommended(level.recommendedGrob, level.grobs)),
             known.Take(known.GetBestGrown(level.tirlos), known.GetBestGrown(level.grobs)),
             known.Take(
                 known.GetBestGrown(known.GetAll(CharacterTypeMethods::IsTirlo)), known.GetBestGrown(known.GetAll(CharacterTypeMethods::IsGrob))),
         })
        if (std::ranges::find(crews, crew.name, &Crew::name) == crews.end())
            crews.push_back(std::move(crew));
    return crews;
}

}
