/*
 * Keeps the pieces of endless levels in one list per difficulty. At the start they are loaded from
 * the bundle downloaded for this version, or else from the game's own folder. After a login the
 * bundle is fetched, written to the user's folder and loaded from there by the same path. Callers
 * get filtered pointers into these lists, which each loading replaces.
 */
#include "services/levels/endless/LevelSegmentDatabase.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "engine/core/Runtime.h"
#include "engine/core/UserFolder.h"
#include "engine/scene/Container.h"
#include "services/BuildConfig.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/ZipArchive.h"
#include "services/backend/IAssets.h"
#include "services/levels/endless/InfiniteLevel.h"
#include <algorithm>
#include <filesystem>
#include <stdexcept>

using namespace engine;

namespace zarn {

namespace {

// The order must match the enumerators of Difficulty, as both index m_segments. The names are also
// those of the folders, on disk and in the bundle.
constexpr std::array<const char*, 3> SUBFOLDERS{"easy", "medium", "hard"};

std::vector<LevelSegmentData> LoadFromBundle(const ZipArchive& bundle, const std::string& subfolder)
{
    std::vector<LevelSegmentData> segments;
    try {
        for (const std::string& file : bundle.GetNames()) {
            const std::filesystem::path path = file;
            // Only the innermost folder counts, so "easy/a.json" and "pack/easy/a.json" are both
            // easy. The entry "easy/" for the folder itself has no file name and is skipped.
            if (path.parent_path().filename() != subfolder || !path.has_filename())
                continue;
            LevelSegmentData& segment = segments.emplace_back(Record<LevelSegmentData>::ReadText(bundle.Read(file).value_or(""), file));
            segment.name = subfolder + "/" + path.stem().string();
        }
        if (segments.empty())
            throw std::invalid_argument("No segments found?");
    } catch (const std::exception& error) {
        LogError(std::string("Could not load segment ") + error.what());
        // Drops what was read before the error, so a difficulty is either complete or empty.
        segments.clear();
    }
    return segments;
}

}

LevelSegmentDatabase::LevelSegmentDatabase(Runtime& runtime, std::string levelDataFolder)
    : Service(runtime)
    , m_levelDataFolder(std::move(levelDataFolder))
{
}

void LevelSegmentDatabase::Inject(Container& services)
{
    services.Get(m_buildConfig, m_userFolder);
    // May be null, unlike the services above; LoadSegmentsDataFromAssets checks for it.
    m_assets = services.Find<IAssets>();
}

void LevelSegmentDatabase::Initialize()
{
    Listen<GameSignals::OnOrvelLogin>([this](Orvel& orvel) { LoadSegmentsDataFromAssets(orvel); });
    // Local pieces are there at once, without waiting for a login.
    LoadAllSegments();
}

// With version "1.2" this gives "levelsegments1.2", so an updated game looks for another file and
// does not pick up the older download.
std::string LevelSegmentDatabase::MakeDownloadedBundleName() const { return ASSET + m_buildConfig->buildVersion; }

void LevelSegmentDatabase::LoadAllSegments()
{
    // The folder is read only when the bundle could not be used.
    if (LoadSegmentsFromBundle())
        return;
    for (std::size_t i = 0; i < m_segments.size(); i++)
        m_segments[i] = InfiniteLevel::LoadAllSegments(m_levelDataFolder, SUBFOLDERS[i]);
}

bool LevelSegmentDatabase::LoadSegmentsFromBundle()
{
    return m_userFolder->Read(MakeDownloadedBundleName(), [this](const std::string& content) {
        const ZipArchive bundle(content);
        for (std::size_t i = 0; i < m_segments.size(); i++)
            m_segments[i] = LoadFromBundle(bundle, SUBFOLDERS[i]);
        return true;
    });
}

void LevelSegmentDatabase::LoadSegmentsDataFromAssets(const Orvel& orvel)
{
    if (!m_assets || !orvel.IsLoggedIn())
        return;
    const auto take = [this](const IAssets::Files& files) {
        // When the file cannot be read, the earlier bundle and the loaded pieces stay.
        if (std::optional<std::string> content = ReadFile(files.at(ASSET))) {
            // Written first, because LoadAllSegments reads the bundle back from the user's folder.
            m_userFolder->Write(MakeDownloadedBundleName(), std::move(*content));
            LoadAllSegments();
        }
    };
    // A failed download is ignored, and the game goes on with the pieces it has.
    m_assets->Load({ASSET}, take, [](const std::string&) {});
}

std::vector<const LevelSegmentData*> LevelSegmentDatabase::GetFilteredLevelList(Difficulty difficulty, std::span<const char* const> allowedTags) const
{
    const auto isAllowed = [&](const std::string& tag) { return std::ranges::find(allowedTags, tag) != allowedTags.end(); };
    std::vector<const LevelSegmentData*> filtered;
    // A piece without tags always passes, as there is nothing to forbid. One tagged "a" and "b" is
    // left out when only "a" is allowed.
    for (const LevelSegmentData& segment : m_segments.at(static_cast<std::size_t>(difficulty)))
        if (std::ranges::all_of(segment.tags, isAllowed))
            filtered.push_back(&segment);
    return filtered;
}

}
