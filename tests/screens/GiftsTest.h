/*
 * Provides a headless game with one player for tests that open popups, and a fixture that gives
 * this player a folder of its own. The constructor brings the game to a state after login;
 * afterwards a test prepares the inventory or progress, taps through popups, and reads the result
 * from scene objects or from the inventory. Time passes as Step is called, which the tap helpers
 * do by themselves.
 */
#pragma once
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "engine/ui/Element.h"
#include "engine/ui/Input.h"
#include "engine/ui/Text.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/gacha/GachaManager.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/gameserver/ServerRequestHandler.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "tests/Folders.h"
#include "tests/services/PlayerServices.h"
#include "ui/popups/PopupManager.h"
#include <gtest/gtest.h>

namespace zarn {

// A player with a network, who opens presents. The folder outlives the game.
class GiftedPlayer {
public:
    explicit GiftedPlayer(const std::string& folder)
    {
        // Comes before the installation, so the folder is already there when the services are set
        // up.
        stage.GetServices().Add<engine::UserFolder>(folder);
        // The server of the tests begins at the same moment.
        stage.GetRuntime().GetClock().SetWallClock(std::make_shared<engine::SteppedWallClock>(engine::UtcTime(std::chrono::seconds(1'800'000'000))));
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        m_own.Offer<Orvel>(orvel);
        // Injected again from m_own, so that the handler gets the test's Orvel, while m_own is
        // built on the stage's services for the rest.
        Get<ServerRequestHandler>().Inject(m_own);
        // Friends come in bundles, which can be had after a login.
        stage.GetRuntime().GetSignals().Get<GameSignals::OnOrvelLogin>().Dispatch(Get<Orvel>());
        stage.GetRuntime().GetRoutines().Begin(Get<AssetBundleManager>().CoInitialize({}));
        // Six frames for the routine just begun, before the network is switched on.
        Step(0.3);
        orvel.isOnline = true;
    }

    void Step(double seconds)
    {
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05)
            stage.GetRuntime().Step(0.05);
    }
    void Tap(std::string_view button, double seconds = 1)
    {
        stage.GetInput().TapButton(button);
        Step(seconds);
    }
    // Taps where the button is, whether it can be tapped or not.
    void TapAnyway(std::string_view button, double seconds = 1)
    {
        stage.GetInput().Tap(Find(button)->Get<engine::Element>()->GetWorldCenter());
        Step(seconds);
    }
    // Taps through what is revealed, until one of the buttons at the end is there.
    void GoToTheEnd()
    {
        // The limit of 100 taps ends the loop even if neither button ever appears; the test then
        // fails at its next check.
        for (int i = 0; i < 100 && !IsShown("Frame/Claim") && !IsShown("Frame/OpenMore"); i++)
            Tap("Frame/Tap");
    }

    template <class T> T& Get() { return stage.GetServices().Get<T>(); }
    template <class T> T& GetPopup() { return Get<PopupManager>().GetPopup<T>(); }
    engine::SceneObject* Find(std::string_view path) { return Get<PopupManager>().GetPopupRoot().FindBelow(path); }
    bool IsShown(std::string_view path)
    {
        // An object that does not exist counts as not shown. GetText has no such check and needs a
        // path to an existing text.
        const engine::SceneObject* object = Find(path);
        return object && object->IsActive();
    }
    std::string GetText(std::string_view path) { return Find(path)->Get<engine::Text>()->GetText(); }

    void Give(ItemType type, int amount, const std::string& id = {})
    {
        Get<ZarnInventory>().Apply<InventoryDepositOperation>("Test", type, amount, id);
    }
    int Count(ItemType type, const std::string& id = {}) { return Get<ZarnInventory>().GetCount(type, id); }
    // Everything that the player has, as one text.
    std::string GetPossessions()
    {
        std::string all;
        // One line for each item with type, id and count, so two moments can be compared as
        // strings. An empty id leaves two spaces in a row.
        for (const auto& item : Get<ZarnInventory>().GetItems())
            all += std::string(engine::GetEnumeratorName(item->type)) + " " + item->id + " " + std::to_string(item->count) + "\n";
        return all;
    }
    void SetLevelReached(int sagaLevel)
    {
        // A saga level runs through all chapters and is split here into chapter and level. An
        // unknown number makes value() throw.
        const LevelPlace place = Get<IChapterDatabase>().GetLevelNumber(sagaLevel).value();
        Get<GameProgress>().SetCurrentChapter(place.chapter);
        Get<GameProgress>().SetLastLevel(place.level);
    }
    const GachaConfigData& GetRules() { return Get<GachaManager>().GetConfig().GetData(); }

    engine::Stage stage{{.title = "Test", .width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    // Built from the stage's runtime, so it must stay below the stage.
    TestOrvel orvel{stage.GetRuntime()};

private:
    engine::Container m_own{&stage.GetServices()};
};

class GiftsTest : public testing::Test {
protected:
    // Members are destroyed from the bottom up: the player goes first, and the folder is removed
    // when nothing uses it any more.
    const engine::TemporaryFolder m_folder;
    GiftedPlayer m_player{m_folder.GetPath()};
};

}
