/*
 * Opens piñatas of each kind and checks what they cost, what they bring and what is left when
 * something goes wrong. A test gives the player a known amount of currency, opens the popup for an
 * offer taken from the rules, and taps through the presents. The inventory's log of operations is
 * the measure of a purchase: a claim stands there as soon as the piñata belongs to the player,
 * whatever the popup is still showing. Comparing the latest claim before and after a tap therefore
 * tells whether that tap has bought anything.
 */
#include "engine/core/TemporaryFolder.h"
#include "engine/ui/Button.h"
#include "meta/inventory/ProgressOperations.h"
#include "screens/gifts/PopupPinata.h"
#include "screens/gifts/PopupPinataInfo.h"
#include "screens/gifts/PopupPinataOffers.h"
#include "screens/shop/PopupShop.h"
#include "tests/screens/GiftsTest.h"
#include "ui/dialogs/PopupGenericMessage.h"

using namespace engine;

namespace zarn {

namespace {

class PinataTest : public GiftsTest {
protected:
    // Level 45 is enough for both offers. At level 10 the royal one is still locked, as a test
    // below shows.
    PinataTest() { m_player.SetLevelReached(45); }

    // Hands out a reference into the rules, good only as long as they stay in place. A category
    // without an offer throws, which fails the test.
    const PinataOffer& GetOffer(LootTableCategory category)
    {
        for (const PinataOffer& offer : m_player.GetRules().pinataMenuOffers)
            if (offer.pinata.category == category)
                return offer;
        throw std::logic_error("there is no such offer");
    }
    void Open(LootTableCategory category)
    {
        m_player.GetPopup<PopupPinata>().Open(GetOffer(category));
        m_player.Step(1);
    }
    // The callback counts how often the stars are charged, so that a test can tell one payment
    // from two.
    void OpenStarPinata()
    {
        m_player.GetPopup<PopupPinata>().Open(m_player.GetRules().starPinata, {m_player.Get<PopupManager>(), [this] { m_starsPaid++; }});
        m_player.Step(1);
    }
    // A timer below zero has run out, and the short step lets the game take notice.
    void MakeOneFree()
    {
        m_player.Get<GachaManager>().CheatSetFreeGachaTimer(-1);
        m_player.Step(0.1);
    }
    // Walks through the whole log and keeps the latest claim, or null when there is none. The
    // operation belongs to the log, so the pointer is good only while the log keeps it. Two
    // results can be compared by address to see whether a new claim has been added.
    const ClaimGachaOperation* GetLastClaim()
    {
        const ClaimGachaOperation* last = nullptr;
        for (const auto& operation : m_player.Get<ZarnInventory>().GetOperations())
            if (const auto* claim = dynamic_cast<const ClaimGachaOperation*>(operation.get()))
                last = claim;
        return last;
    }

    int m_starsPaid = 0;
};

}

TEST_F(PinataTest, PaperOneIsFreeOnceADayAndThenCostsCoins)
{
    const int cost = GetOffer(LootTableCategory::Basic).cost;
    // Enough for exactly one paid piñata: the first is free, the second takes all the coins, and a
    // third cannot be had.
    m_player.Give(ItemType::SoftCurrency, cost);
    MakeOneFree();
    Open(LootTableCategory::Basic);
    EXPECT_EQ(m_player.GetText("Frame/Header/Title"), "Free piñata");
    // It is the player's at once, before anything is broken.
    ASSERT_TRUE(GetLastClaim());
    EXPECT_TRUE(GetLastClaim()->free);
    EXPECT_FALSE(m_player.Get<GachaManager>().HasFreeGacha());
    EXPECT_EQ(m_player.Count(ItemType::SoftCurrency), cost);

    m_player.GoToTheEnd();
    m_player.Tap("Confirm");
    EXPECT_FALSE(GetLastClaim()->free);
    EXPECT_EQ(m_player.Count(ItemType::SoftCurrency), 0);
    // There are no coins for a third one.
    m_player.GoToTheEnd();
    EXPECT_FALSE(m_player.IsShown("Frame/OpenMore"));
    m_player.Tap("Frame/Claim");
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(PinataTest, RoyalOneWaitsForThePlayerToPay)
{
    const int cost = GetOffer(LootTableCategory::Premium).cost;
    m_player.Give(ItemType::HardCurrency, cost);
    Open(LootTableCategory::Premium);
    // Opening the royal one claims nothing yet, only the tap on the price does.
    EXPECT_FALSE(GetLastClaim());
    m_player.Tap("PriceButton");
    EXPECT_EQ(m_player.Count(ItemType::HardCurrency), 0);
    ASSERT_TRUE(GetLastClaim());
    m_player.GoToTheEnd();
    m_player.Tap("Frame/Claim");
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(PinataTest, QuickTapsThroughThePresentsBuyNoOtherOne)
{
    // Gems for two, or the later taps could not buy a second one in any case and the test would
    // prove nothing.
    m_player.Give(ItemType::HardCurrency, 2 * GetOffer(LootTableCategory::Premium).cost);
    Open(LootTableCategory::Premium);
    m_player.Tap("PriceButton", 0.1);
    const ClaimGachaOperation* bought = GetLastClaim();
    ASSERT_TRUE(bought);
    while (!m_player.IsShown("Frame/OpenMore"))
        m_player.TapAnyway("PriceButton", 0.2);
    // Taps that still come in right after the last present must buy nothing. Only after the
    // further pause below does Confirm count as a wish for another.
    for (int i = 0; i < 3; i++)
        m_player.TapAnyway("PriceButton", 0.2);
    EXPECT_EQ(GetLastClaim(), bought);
    m_player.Step(0.3);
    m_player.Tap("Confirm");
    EXPECT_NE(GetLastClaim(), bought);
}

TEST_F(PinataTest, StarOneOpensWithoutNetworkAndBringsItsPresentsInOrder)
{
    m_player.orvel.isOnline = false;
    OpenStarPinata();
    EXPECT_EQ(m_starsPaid, 1);
    EXPECT_EQ(m_player.Count(ItemType::HardCurrency), 5);
    EXPECT_EQ(m_player.Get<CharacterDatabase>().GetCharacterLevel("tirlo_kavu"), 2);
    EXPECT_EQ(m_player.Get<CharacterDatabase>().GetCharacterLevel("grob_tolk"), 1);
    ASSERT_EQ(GetLastClaim()->items.size(), 3U);
    m_player.GoToTheEnd();
    m_player.Tap("Frame/Claim");
    EXPECT_EQ(m_starsPaid, 1);

    // The next one stands alone in the log.
    m_player.Get<ZarnInventory>().MarkOperationsSent();
    // Tokens of somebody who cannot grow any more become gems, and all gems lie on one card.
    const int maxLevel = m_player.Get<CharacterDatabase>().FindById("tirlo_dris")->GetMaxLevel();
    m_player.Get<ZarnInventory>().Apply<OperationAddCharacter>("tirlo_dris", maxLevel);
    OpenStarPinata();
    ASSERT_EQ(GetLastClaim()->items.size(), 2U);
    // Five gems from each of the two star piñatas, and ten tokens exchanged for more. At a rate of
    // 5 that would be 5 + 5 + 2 = 12.
    EXPECT_EQ(m_player.Count(ItemType::HardCurrency), 5 + 5 + 10 / m_player.GetRules().tokensToGemsExchangeRate);
}

TEST_F(PinataTest, NoneNeedsANetwork)
{
    m_player.orvel.isOnline = false;
    for (const LootTableCategory category : {LootTableCategory::Basic, LootTableCategory::Premium}) {
        // The names are bound by position, so the order of the fields in PinataOffer matters here.
        const auto& [currency, cost, free, pinata] = GetOffer(category);
        const ItemType coins = CurrencyTypeExtensions::ToItemType(currency);
        m_player.Give(coins, cost);
        Open(category);
        // The paper one needs no tap here: opening it has claimed it already.
        if (category == LootTableCategory::Premium)
            m_player.Tap("PriceButton");
        ASSERT_TRUE(GetLastClaim());
        EXPECT_EQ(GetLastClaim()->desc, engine::GetEnumeratorName(category));
        m_player.GoToTheEnd();
        m_player.Tap("Frame/Claim");
        EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
    }
}

TEST_F(PinataTest, NothingIsLostOrPaidTwiceWhenTheGameIsKilled)
{
    m_player.Give(ItemType::SoftCurrency, 100);
    MakeOneFree();
    // After the services have had their turn, as when the map opens it by itself.
    m_player.Get<PopupManager>().After(0, [this] { m_player.GetPopup<PopupPinata>().Open(GetOffer(LootTableCategory::Basic)); });
    // Stops after the first step that leaves a claim in the log, without waiting for the presents
    // to be unpacked.
    while (!GetLastClaim())
        m_player.stage.GetRuntime().Step(0.05);
    ASSERT_TRUE(m_player.Get<UserFolder>().Finish());
    // The folder is copied while the first player is still there, so nothing that is saved at a
    // shutdown gets into the copy, just as when the game is killed.
    const TemporaryFolder left;
    std::filesystem::copy(m_folder.GetPath(), left.GetPath(), std::filesystem::copy_options::recursive);

    GiftedPlayer later(left.GetPath());
    // Equal possessions mean that the presents were saved along with the claim. The used-up free
    // piñata below means that they cannot be had a second time.
    EXPECT_EQ(later.GetPossessions(), m_player.GetPossessions());
    EXPECT_FALSE(later.Get<GachaManager>().HasFreeGacha());
}

TEST_F(PinataTest, WhoCannotPayIsToldWhyAndKeepsEverything)
{
    struct Case {
        LootTableCategory category;
        const char* title;
    };
    for (const Case& c : {Case{LootTableCategory::Basic, "Not enough coins"}, Case{LootTableCategory::Premium, "Not enough gems"}}) {
        SCOPED_TRACE(c.title);
        const std::string possessions = m_player.GetPossessions();
        Open(c.category);
        m_player.Tap("PriceButton");
        const auto* message = m_player.Get<PopupManager>().GetOpenedPopup<PopupGenericMessage>();
        ASSERT_TRUE(message);
        EXPECT_EQ(message->GetObject().Get<Text>("Frame/Header/Title").GetText(), c.title);
        EXPECT_FALSE(m_player.IsShown("Frame/Pinata/pinata(Copy)"));
        m_player.Tap("Accept");
        auto* shop = m_player.Get<PopupManager>().GetOpenedPopup<PopupShop>();
        // Missing gems lead to the shop, missing coins only back to the piñata, so there may be no
        // shop to close here.
        EXPECT_EQ(shop != nullptr, c.category == LootTableCategory::Premium);
        if (shop) {
            shop->Close();
            m_player.Step(1);
        }
        EXPECT_TRUE(m_player.IsShown("Frame/Pinata/pinata(Copy)"));
        EXPECT_EQ(m_player.GetPossessions(), possessions);
        m_player.Tap("Frame/Close");
        EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
    }
}

TEST_F(PinataTest, OffersFollowWhatThePlayerHas)
{
    m_player.SetLevelReached(10);
    m_player.Give(ItemType::SoftCurrency, 24);
    MakeOneFree();
    m_player.GetPopup<PopupPinataOffers>().Open();
    m_player.Step(1);
    const std::string paper = "Offers/pinata-offer(Copy)/";
    const std::string royal = "Offers/premium-pinata-offer(Copy)/";
    EXPECT_EQ(m_player.GetText(paper + "Buy/Label"), "Free");
    EXPECT_EQ(m_player.GetText(paper + "Progress/Counter"), "24/60");
    EXPECT_FALSE(m_player.IsShown(paper + "Free/Wait"));
    EXPECT_FALSE(m_player.Find(royal + "Buy")->Get<Button>()->IsInteractable());
    EXPECT_TRUE(m_player.IsShown(royal + "Lock"));
    EXPECT_FALSE(m_player.IsShown(royal + "Buy/Label"));

    m_player.Tap("pinata-offer(Copy)/Buy");
    ASSERT_TRUE(m_player.Get<PopupManager>().IsPopupOpen<PopupPinata>());
    m_player.GoToTheEnd();
    m_player.Tap("Frame/Claim");
    EXPECT_EQ(m_player.GetText(paper + "Buy/Label"), "<sprite name=coin> 60");
    // 3909 seconds are 1 hour, 5 minutes and 9 seconds. The counter runs on during the step, so
    // the check stops at the tens of the seconds, which leaves it some room.
    m_player.Get<GachaManager>().CheatSetFreeGachaTimer(3909);
    m_player.Step(1);
    EXPECT_TRUE(m_player.GetText(paper + "Free/Wait/Time").starts_with("Next free one in 01:05:0"));
    // The free one is used up and 24 coins do not pay for 60, so a message has to come instead of
    // the piñata.
    m_player.Tap("pinata-offer(Copy)/Buy");
    EXPECT_FALSE(m_player.Get<PopupManager>().IsPopupOpen<PopupPinata>());
    EXPECT_TRUE(m_player.Get<PopupManager>().IsPopupOpen<PopupGenericMessage>());
}

TEST_F(PinataTest, OddsBeginWithWhatIsMostLikely)
{
    int closed = 0;
    auto& info = m_player.GetPopup<PopupPinataInfo>();
    info.Open({.offer = GetOffer(LootTableCategory::Basic).pinata, .onClose = {m_player.Get<PopupManager>(), [&closed] { closed++; }}});
    m_player.Step(1);
    const auto& rows = info.GetObject().Find("Frame/Rows")->GetChildren();
    ASSERT_GE(rows.size(), 3U);
    // Starts at the highest possible chance, so that the first row passes, and then each row may
    // be at most as likely as the one before. stoi stops at the first character that is no digit,
    // so a sign after the number does not matter.
    int last = 100;
    int sum = 0;
    for (const auto& row : rows) {
        const int chance = std::stoi(row->Get<Text>("Chance").GetText());
        EXPECT_LE(chance, last);
        last = chance;
        sum += chance;
    }
    EXPECT_EQ(sum, 100);
    // Back is pressed twice before any time passes, and onClose must still be called only once.
    info.OnBackButtonPress();
    info.OnBackButtonPress();
    m_player.Step(1);
    EXPECT_EQ(closed, 1);

    // What is sold for money names the one who comes out, and the free one has odds of its own.
    m_player.SetLevelReached(61);
    m_player.GetPopup<PopupPinataInfo>().Open({.offer = GetOffer(LootTableCategory::Premium).pinata});
    m_player.Step(1);
    EXPECT_EQ(m_player.GetText("Frame/Rows/odds-row(Copy)/Name"), "Dunmo tokens");
    m_player.Tap("Frame/Close");
    // A copy, taken before the configuration is replaced, so that it does not depend on the old
    // rules.
    const Pinata paper = GetOffer(LootTableCategory::Basic).pinata;
    m_player.Get<RemoteAppConfig>().SetFromJson(R"({"gachaConfig": {"lootTables": [
        {"tableName": "daily", "category": "FreeDailyPinata", "items": [{"weight": 1, "id": "gem", "rewardType": "HardCurrency", "amount": 1}]}]}})");
    // The piñata is the same as before, but isFree has to pick the daily table, whose only item is
    // a gem.
    m_player.GetPopup<PopupPinataInfo>().Open({.offer = paper, .isFree = true});
    m_player.Step(1);
    EXPECT_EQ(m_player.GetText("Frame/Top/Name"), "Free piñata");
    EXPECT_EQ(m_player.GetText("Frame/Rows/odds-row(Copy)/Name"), "Gems");
}

}
