/*
 * Obtains the level pack, a manifest of chapters and an archive of levels, and answers lookups in
 * it. A login starts a download if there is an asset service; otherwise, or when that fails, the
 * files of the last good download are tried, then the packaged ones. Each attempt goes through
 * Open, which replaces the current pack only when both files could be read, and success is
 * announced with LevelPackLoaded. The lookups work on whichever pack is current, and LoadLevel
 * waits until there is one.
 */
#include "services/levels/LevelLoader.h"
#include "engine/core/Files.h"
#include "engine/core/Preferences.h"
#include "engine/core/Record.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "puzzle/level/LevelBuilder.h"
#include "puzzle/level/LevelData.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/ZipArchive.h"
#include "services/backend/IAssets.h"
#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace zarn {

using LevelMetaData = LevelInfoConfig::LevelMetaData;
using Chapter = LevelInfoConfig::Chapter;

// The path for m_resources comes from the member, because the parameter has been moved from by
// then; m_packagedFolder must therefore be declared before m_resources.
LevelLoader::LevelLoader(Runtime& runtime, std::string packagedFolder)
    : Service(runtime)
    , m_packagedFolder(std::move(packagedFolder))
    , m_resources(m_packagedFolder + "/Levels")
{
}

LevelLoader::~LevelLoader() = default;

void LevelLoader::Inject(Container& services)
{
    services.Get(m_preferences, m_chapterConfig);
    // Looked up with Find, not Get, as this service may be absent; OnOrvelLogin tests the pointer
    // before the download.
    m_assets = services.Find<IAssets>();
}

void LevelLoader::Initialize()
{
    Listen<GameSignals::OnOrvelLogin>([this](Orvel& orvel) { OnOrvelLogin(orvel); });
}

void LevelLoader::OnOrvelLogin(const Orvel& orvel)
{
    if (!m_assets || !orvel.IsLoggedIn())
        return LoadLocalData();
    m_isFetching = true;
    m_assets->Load(
        {MANIFEST, LEVEL_PACK}, [this](const IAssets::Files& files) { OnDownloaded(files.at(MANIFEST), files.at(LEVEL_PACK)); },
        [this](const std::string& message) {
            LogError(message);
            LoadLocalData();
        });
}

void LevelLoader::OnDownloaded(const std::string& manifest, const std::string& pack)
{
    // Both arguments are paths, not contents. They are remembered only after they have opened, so
    // a broken download does not displace the last good one in the preferences.
    if (!Open(manifest, pack))
        return LoadLocalData();
    m_preferences->SetString(CACHED_MANIFEST_KEY, manifest);
    m_preferences->SetString(CACHED_PACK_KEY, pack);
    // Must follow Open, which clears the checksum when it reads new files.
    m_levelPackChecksum = m_assets->GetChecksum(LEVEL_PACK);
    m_isFetching = false;
    AnnounceLevels();
}

void LevelLoader::LoadLocalData()
{
    m_isFetching = false;
    const std::string manifest = m_preferences->GetString(CACHED_MANIFEST_KEY);
    const std::string pack = m_preferences->GetString(CACHED_PACK_KEY);
    // Both paths are needed, since a manifest describes the levels of its own archive. If this
    // fails, the packaged pair is opened instead.
    const bool hasFetched = !manifest.empty() && !pack.empty() && Open(manifest, pack);
    if (hasFetched || Open(m_packagedFolder + "/" + MANIFEST, m_packagedFolder + "/" + LEVEL_PACK))
        AnnounceLevels();
}

void LevelLoader::AnnounceLevels() { Dispatch<GameSignals::LevelPackLoaded>(*this); }

bool LevelLoader::Open(const std::string& manifest, const std::string& pack)
{
    std::error_code manifestError;
    std::error_code packError;
    const Files files{.manifest = manifest,
        .pack = pack,
        .manifestTime = std::filesystem::last_write_time(manifest, manifestError),
        .packTime = std::filesystem::last_write_time(pack, packError)};
    if (manifestError || packError) {
        LogError("Cannot fetch levels from " + pack);
        return false;
    }
    // Files with the same paths and write times are not read again, so pointers that the lookups
    // have handed out stay valid.
    if (files != m_opened) {
        try {
            // The manifest is held in a local until the archive has been built too. If either
            // throws, both members keep their former values and still belong together.
            const auto levelPack = ReadManifest(manifest);
            m_archive = std::make_shared<ZipArchive>(ReadFile(pack).value_or(""));
            m_levelPack = levelPack;
        } catch (const std::exception& error) {
            LogError("Cannot fetch levels from " + pack + ": " + error.what());
            return false;
        }
        // Recorded only after success, so files that failed are read again at the next attempt.
        // The checksum belonged to the former pack.
        m_opened = files;
        m_levelPackChecksum.clear();
    }
    return true;
}

std::shared_ptr<const LevelInfoConfig::LevelPack> LevelLoader::ReadManifest(const std::string& file) const
{
    auto pack = std::make_shared<LevelInfoConfig::LevelPack>(Record<LevelInfoConfig::LevelPack>::ReadText(ReadFile(file).value_or(""), file));
    int levelCount = 0;
    // Fills in what the manifest does not hold: the link to the scenery and the running count of
    // levels. Chapters of 10, 15 and 20 levels get 0, 10 and 25 as previousLevels.
    for (Chapter& chapter : pack->chapters) {
        // Nobody could stand there.
        if (chapter.levels.empty())
            throw std::invalid_argument("a chapter without levels in " + file);
        chapter.chapter = &m_chapterConfig->GetChapterForIndex(chapter.themeIndex);
        chapter.previousLevels = levelCount;
        levelCount += static_cast<int>(chapter.levels.size());
    }
    if (levelCount == 0)
        throw std::invalid_argument("there are no levels in " + file);
    return pack;
}

// The manifest's own tag comes first; the checksum stands in for it, and is empty until a download
// has set it.
const std::string& LevelLoader::GetLevelPackTag() const { return m_levelPack->orvelTag.empty() ? m_levelPackChecksum : m_levelPack->orvelTag; }

// The name is taken by value because the coroutine may still be waiting when the caller's string
// is gone.
Routine LevelLoader::LoadLevel(std::string levelName, std::function<void(std::optional<Level>)> onLoaded)
{
    co_await Until([this] { return IsLevelPackLoaded(); });
    onLoaded(ReadLevel(levelName));
}

bool LevelLoader::HasLevel(const std::string& levelName) const
{
    return FindLevelByName(levelName) || std::ranges::count(m_resources.GetNames(), levelName) > 0;
}

std::optional<Level> LevelLoader::ReadLevel(const std::string& levelName) const
{
    try {
        // The archive comes before the packaged levels, so its version of a level wins. An entry
        // that is there but cannot be parsed gives none, without a second try among the packaged
        // ones.
        if (const std::optional<std::string> text = m_archive->Read(levelName))
            return LevelBuilder::LoadLevel(Record<LevelData>::ReadText(*text, levelName), levelName);
        // Only the name itself counts there: "world/level_007.json" is "level_007".
        return m_resources.LoadLevelFromResources(std::filesystem::path(levelName).stem().stem().string());
    } catch (const std::exception& error) {
        LogError("Level " + levelName + " cannot be read: " + error.what());
        return std::nullopt;
    }
}

const Chapter* LevelLoader::GetChapter(int chapterNumber) const
{
    if (chapterNumber >= 1 && chapterNumber <= GetChapterCount())
        return &m_levelPack->chapters[static_cast<std::size_t>(chapterNumber - 1)];
    LogError("Invalid chapter number: " + std::to_string(chapterNumber));
    return nullptr;
}

const LevelMetaData* LevelLoader::GetLevel(int chapterNumber, int levelNumber) const
{
    const Chapter* chapter = GetChapter(chapterNumber);
    // A wrong chapter is logged twice, as an error by GetChapter and as a warning here.
    if (chapter && levelNumber >= 1 && levelNumber <= static_cast<int>(chapter->levels.size()))
        return &chapter->levels[static_cast<std::size_t>(levelNumber - 1)];
    LogWarning("Invalid level " + std::to_string(levelNumber) + " chapter " + std::to_string(chapterNumber));
    return nullptr;
}

std::vector<LevelInChapter> LevelLoader::GetLevels(int chapterNumber) const
{
    std::vector<LevelInChapter> levels;
    if (const Chapter* chapter = GetChapter(chapterNumber))
        for (int number = 1; const LevelMetaData& level : chapter->levels) {
            levels.push_back({.levelNumber = number, .sagaLevelNumber = chapter->previousLevels + number, .chapter = chapter, .level = &level});
            number++;
        }
    return levels;
}

const LevelMetaData* LevelLoader::FindLevelByName(std::string_view levelName) const
{
    for (const Chapter& chapter : m_levelPack->chapters)
        for (const LevelMetaData& level : chapter.levels)
            if (level.levelName == levelName)
                return &level;
    return nullptr;
}

int LevelLoader::GetSagaLevelNumber(int chapterNumber, int levelNumber) const
{
    if (chapterNumber < 1 || !IsLevelPackLoaded())
        return 0;
    // The checks above and the comparison here leave only valid numbers for GetChapter, so its
    // result is not null. With 25 levels before chapter 3, its level 4 is 29. The level number
    // itself is not checked against the chapter's size.
    return chapterNumber > GetChapterCount() ? GetEndOfContentLevel() : GetChapter(chapterNumber)->previousLevels + levelNumber;
}

int LevelLoader::GetEndOfContentLevel() const
{
    if (m_levelPack->chapters.empty())
        return 0;
    const Chapter& last = m_levelPack->chapters.back();
    return last.previousLevels + static_cast<int>(last.levels.size());
}

int LevelLoader::GetLevelCountInChapter(int chapterNumber) const
{
    const Chapter* chapter = GetChapter(chapterNumber);
    return chapter ? static_cast<int>(chapter->levels.size()) : 0;
}

std::optional<LevelPlace> LevelLoader::GetLevelNumber(int sagaLevel) const
{
    for (int number = 1; const Chapter& chapter : m_levelPack->chapters) {
        // With chapters of 10 and 15 levels, 12 is too high for the first, but 12 - 10 = 2 fits
        // the second: chapter 2, level 2. Zero, negative numbers and 26 fit nowhere.
        const int inChapter = sagaLevel - chapter.previousLevels;
        if (inChapter >= 1 && inChapter <= static_cast<int>(chapter.levels.size()))
            return LevelPlace{.chapter = number, .level = inChapter};
        number++;
    }
    return std::nullopt;
}

LevelPlace LevelLoader::GetActiveLevel(int currentChapter, int lastLevel) const
{
    if (currentChapter <= 0)
        return {};
    // A player beyond the last chapter is set back to it. With chapters of 10 and 15 levels,
    // chapter 1 with 4 won gives level 5, and chapter 1 with 10 won gives chapter 2. Chapter 7
    // becomes 2, which differs from currentChapter, so lastLevel is ignored and the result is the
    // last level, 15.
    const int chapter = std::min(currentChapter, GetChapterCount());
    const int levelCount = GetLevelCountInChapter(chapter);
    if (chapter == currentChapter && lastLevel < levelCount)
        return {.chapter = chapter, .level = std::max(lastLevel, 0) + 1};
    if (!IsLastChapter(chapter))
        return {.chapter = chapter + 1};
    return {.chapter = chapter, .level = levelCount};
}

}
