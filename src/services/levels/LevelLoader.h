#pragma once
#include "engine/core/Routine.h"
#include "engine/scene/Service.h"
#include "services/levels/IChapterDatabase.h"
#include "services/levels/LevelResources.h"
#include <filesystem>
#include <functional>
#include <memory>

namespace engine {
class Container;
class Preferences;
class Runtime;
}

namespace zarn {

class IAssets;
class Orvel;
class ZipArchive;

// Finds the newest levels that there are: those of the backend, those that were fetched earlier, or those that came with the game. It
// knows all chapters, and reads a level when it is played.
class LevelLoader : public engine::Service, public IChapterDatabase {
public:
    static constexpr const char* MANIFEST = "levels_manifest.json";
    static constexpr const char* LEVEL_PACK = "levels.zip";
    static constexpr const char* CACHED_MANIFEST_KEY = "cached_levels_manifest";
    static constexpr const char* CACHED_PACK_KEY = "cached_level_pack";

    // The folder holds the levels that came with the game.
    LevelLoader(engine::Runtime& runtime, std::string packagedFolder);
    ~LevelLoader() override;
    void Inject(engine::Container& services);
    void Initialize();

    // Without the backend.
    void LoadLocalData();
    // The backend may have newer levels than those that are here.
    bool IsFetching() const { return m_isFetching; }
    // There are chapters, and the levels in them can be played.
    bool IsLevelPackLoaded() const { return m_archive != nullptr; }
    // Tells statistics which levels are played.
    const std::string& GetLevelPackTag() const;
    // What the answers below point to. Who keeps them beyond a frame keeps this too, since a login may bring another one.
    std::shared_ptr<const LevelInfoConfig::LevelPack> GetLevelPack() const { return m_levelPack; }
    LevelPoolContainer GetLevelPools() const { return m_levelPack->GetLevelPools(); }

    // One of the saga, or one that comes with the game for itself.
    bool HasLevel(const std::string& levelName) const;
    // Waits until there are levels. None for one that is missing or damaged; the log tells why.
    engine::Routine LoadLevel(std::string levelName, std::function<void(std::optional<Level>)> onLoaded);

    const LevelInfoConfig::Chapter* GetChapter(int chapterNumber) const override;
    const LevelInfoConfig::LevelMetaData* GetLevel(int chapterNumber, int levelNumber) const override;
    std::vector<LevelInChapter> GetLevels(int chapterNumber) const override;
    const LevelInfoConfig::LevelMetaData* FindLevelByName(std::string_view levelName) const override;
    bool IsLastChapter(int chapterNumber) const override { return chapterNumber == GetChapterCount(); }
    int GetSagaLevelNumber(int chapterNumber, int levelNumber) const override;
    int GetEndOfContentLevel() const override;
    int GetChapterCount() const override { return static_cast<int>(m_levelPack->chapters.size()); }
    int GetLevelCountInChapter(int chapterNumber) const override;
    std::optional<LevelPlace> GetLevelNumber(int sagaLevel) const override;
    LevelPlace GetActiveLevel(int currentChapter, int lastLevel) const override;

private:
    // One set of levels: its list and the levels themselves, which only make sense together.
    struct Files {
        std::string manifest = {};
        std::string pack = {};
        std::filesystem::file_time_type manifestTime = {};
        std::filesystem::file_time_type packTime = {};

        bool operator==(const Files&) const = default;
    };

    void OnOrvelLogin(const Orvel& orvel);
    void OnDownloaded(const std::string& manifest, const std::string& pack);
    // False when they are missing or make no sense; then the levels stay as they are.
    bool Open(const std::string& manifest, const std::string& pack);
    // Those who listen may ask for anything at once.
    void AnnounceLevels();
    std::shared_ptr<const LevelInfoConfig::LevelPack> ReadManifest(const std::string& file) const;
    std::optional<Level> ReadLevel(const std::string& levelName) const;

    const std::string m_packagedFolder;
    LevelResources m_resources;
    engine::Preferences* m_preferences = nullptr;
    const ChapterConfig* m_chapterConfig = nullptr;
    // None in a game without a backend.
    IAssets* m_assets = nullptr;

    Files m_opened;
    std::shared_ptr<const LevelInfoConfig::LevelPack> m_levelPack = std::make_shared<LevelInfoConfig::LevelPack>();
    std::shared_ptr<const ZipArchive> m_archive;
    std::string m_levelPackChecksum;
    bool m_isFetching = false;
};

}
