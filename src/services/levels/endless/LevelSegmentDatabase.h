#pragma once
#include "engine/scene/Service.h"
#include "puzzle/level/LevelData.h"
#include <array>
#include <span>
#include <string>

namespace engine {
class Container;
class Runtime;
class UserFolder;
}

namespace zarn {

class IAssets;
class Orvel;
struct BuildConfig;

// The pieces from which endless levels are put together: the newest that the backend has served to this version of the game, or else those
// that came with it.
class LevelSegmentDatabase : public engine::Service {
public:
    enum class Difficulty { Easy = 0, Medium = 1, Hard = 2 };
    // How the backend calls them; an archive with a folder for each difficulty.
    static constexpr const char* ASSET = "levelsegments";

    // The folder is the one that the build makes of all levels.
    LevelSegmentDatabase(engine::Runtime& runtime, std::string levelDataFolder);
    void Inject(engine::Container& services);
    void Initialize();

    void LoadAllSegments();
    const std::string& GetLevelDataFolder() const { return m_levelDataFolder; }
    // Those that have no other tags than these. They stand until segments are loaded again.
    std::vector<const LevelSegmentData*> GetFilteredLevelList(Difficulty difficulty, std::span<const char* const> allowedTags) const;

private:
    using Segments = std::vector<LevelSegmentData>;

    // In the user's folder. Other versions may want other pieces.
    std::string MakeDownloadedBundleName() const;
    void LoadSegmentsDataFromAssets(const Orvel& orvel);
    bool LoadSegmentsFromBundle();

    const std::string m_levelDataFolder;
    const BuildConfig* m_buildConfig = nullptr;
    engine::UserFolder* m_userFolder = nullptr;
    // None in a game without a backend.
    IAssets* m_assets = nullptr;
    std::array<Segments, 3> m_segments;
};

}
