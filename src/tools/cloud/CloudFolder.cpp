/*
 * Fills a local game server and a file library from a folder, with the game's own content as the
 * fallback for assets and quest rules. The constructor reads everything once, so later changes to
 * the calendar, the rivals or the rules are not noticed. Connect then enters the server's address
 * in the build configuration.
 */
#include "tools/cloud/CloudFolder.h"
#include "engine/core/Files.h"
#include "engine/core/RecordCode.h"
#include "services/BuildConfig.h"
#include "services/Localization.h"
#include "services/bundles/AssetBundleDownloader.h"
#include "services/levels/LevelLoader.h"
#include "services/levels/endless/LevelSegmentDatabase.h"
#include <chrono>
#include <filesystem>

namespace fs = std::filesystem;

template struct engine::Record<std::vector<zarn::PlayerInLeaderboard>>;

namespace zarn {

namespace {

std::vector<RawCalendarEvent> ReadCalendar(const std::string& file)
{
    const std::int64_t now = std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch()).count();
    std::vector<RawCalendarEvent> events = engine::Record<CalendarResponse>::ReadFile(file).events;
    for (RawCalendarEvent& event : events) {
        // The file counts from now, the game from the epoch. If now is 1000000, a start of -3600
        // becomes 996400, an event that began an hour ago.
        event.startDateSec += now;
        event.endDateSec += now;
    }
    return events;
}

// The game asks for all of them, and takes its own when there is nothing newer.
Nimb::Assets::Files ListAssets(const std::string& newer, const std::string& contentFolder)
{
    const std::string levels = contentFolder + "/LevelData/";
    Nimb::Assets::Files files{{Localization::LOCALIZATION_ASSET_NAME, contentFolder + "/strings/strings.csv"},
        {LevelLoader::MANIFEST, levels + LevelLoader::MANIFEST}, {LevelLoader::LEVEL_PACK, levels + LevelLoader::LEVEL_PACK},
        {LevelSegmentDatabase::ASSET, levels + "segments.zip"}, {AssetBundleDownloader::GetAssetBundlePlatformName(), contentFolder}};
    // Must follow the list above: a file of the same name replaces the path to the game's own, and
    // a new name is added.
    for (const std::string& name : engine::ListFiles(newer))
        files[name] = fs::absolute(newer + "/" + name).string();
    return files;
}

// No quests come before the backend has sent rules for them. All others hold as they came with the game.
std::string ReadRules(const std::string& file, const std::string& contentFolder)
{
    // A file that is there is taken as it stands, with nothing merged into it. Otherwise the text
    // holds a single section, read from the game's balance folder.
    if (const std::optional<std::string> rules = engine::ReadFile(file))
        return *rules;
    const std::string quests = "dailyQuestConfig";
    return engine::FormatJson(engine::json::object{{quests, engine::ReadJsonFile(contentFolder + "/balance/" + quests + ".json")}});
}

}

CloudFolder::CloudFolder(const std::string& folder, const std::string& contentFolder, const std::string& userFolder)
{
    // Lies in the user's folder, apart from the input, which is only read here.
    const std::string books = userFolder + "/game-server.json";
    m_server.SetCalendar(ReadCalendar(folder + "/calendar.json"));
    m_server.SetRivals(engine::Record<std::vector<PlayerInLeaderboard>>::ReadFile(folder + "/rivals.json"));
    m_server.KeepBooks(books, engine::Record<PlayerStateResponse>::ReadFile(folder + "/player.json"));
    m_cloud.files = ListAssets(folder + "/assets", contentFolder);
    m_cloud.configuration = ReadRules(folder + "/rules.json", contentFolder);
    // The server knows one player, who was here before if there are books.
    if (fs::exists(books))
        m_cloud.restorablePlayer = "player-1";
}

// All environments get the same address, so it does not matter which of the three the build
// selects.
void CloudFolder::Connect(BuildConfig& build) const
{
    for (const char* environment : {"dev", "stage", "prod"})
        build.gameServers[environment] = m_server.GetAddress();
    build.orvelServer = m_server.GetAddress();
}

}
