#pragma once
#include "engine/scene/Component.h"
#include "foundation/definitions/CharacterType.h"
#include "puzzle/level/Level.h"
#include <optional>

namespace zarn {

class EditorTileObject;
struct LevelData;
struct LevelSegmentData;

// Stands on the grid of a level's scene when the level itself is drawn there, as objects below the grid: they are played instead of a
// stored level.
class EditorLevelParams : public engine::Component {
public:
    const std::string& GetLevelName() const { return m_levelName; }
    // From the name of a file, without its ending. An empty name changes nothing.
    void ParseLevelName(std::string_view fileName);

    int GetHeight() const { return m_height; }
    void SetHeight(int height) { m_height = height; }
    const std::vector<TileObjectType>& GetBubbleSequence() const { return m_bubbleSequence; }

    // As a new level begins.
    void Reset();
    // Only plain and rainbow bubbles can be shot.
    void Validate();

    // Uses up the drawn objects. None, with an error, when they make no level.
    std::optional<Level> MakeLevelFromEditor();

private:
    void TakeTiles(LevelSegmentData& segment) const;
    static void TakeTile(const EditorTileObject& tile, LevelSegmentData& segment);

    int m_moveLimit = 15;
    int m_height = 0;
    LevelObjectiveType m_levelObjectiveType = LevelObjectiveType::None;
    std::vector<LockObjectiveType> m_scrollLocks;
    std::string m_levelName;
    Stars m_stars;
    std::vector<CharacterType> m_tirlos;
    std::vector<CharacterType> m_grobs;
    CharacterType m_recommendedTirlo = CharacterType::None;
    CharacterType m_recommendedGrob = CharacterType::None;
    std::vector<std::string> m_tags;
    std::vector<TileObjectType> m_bubbleSequence;
    BOOST_DESCRIBE_CLASS(EditorLevelParams, (Component), (), (),
        (m_moveLimit, m_height, m_levelObjectiveType, m_scrollLocks, m_levelName, m_stars, m_tirlos, m_grobs, m_recommendedTirlo, m_recommendedGrob,
            m_tags, m_bubbleSequence))
};

}
