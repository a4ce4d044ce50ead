/*
 * Walks through buying: the gem shop, special offers, the popup that confirms a purchase and the
 * button that advertises offers. The fixture sells with the player offline, and tests that need
 * control over the moment of a purchase offer a SlowStore through a container of their own. An
 * offer begins as JSON in the remote configuration, becomes active in TargetedOfferManager and is
 * then opened and bought in its popup. The recurring questions are what the player owns at each
 * moment, what the status bar shows, and which popup is left when store or server answer late or
 * not at all.
 */
#include "meta/offers/TargetedOffer.h"
#include "meta/offers/TargetedOfferFactory.h"
#include "meta/offers/TargetedOfferManager.h"
#include "screens/gifts/PopupRewardScene.h"
#include "screens/shop/CardOffer.h"
#include "screens/shop/PopupPurchaseSuccess.h"
#include "screens/shop/PopupShop.h"
#include "screens/shop/PopupSpecialOffer.h"
#include "screens/shop/ShopItem.h"
#include "screens/shop/SpecialOffersNavigation.h"
#include "screens/shop/TargetedOfferButton.h"
#include "services/config/RemoteAppConfig.h"
#include "services/store/IStore.h"
#include "tests/screens/GiftsTest.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/widgets/ValueToText.h"

using namespace engine;

namespace zarn {

namespace {

// Takes its time, until the test decides what becomes of the purchase.
struct SlowStore : IStore {
    const Catalog& GetCatalog() const override { return catalog; }
    // Grants nothing by itself: it notes the product and keeps both callbacks until the test calls
    // one of them. A further purchase replaces the callbacks of the one before.
    void Purchase(const std::string& productId, Callback<> onGranted, Callback<> onFailed) override
    {
        log += productId + " ";
        grant = std::move(onGranted);
        fail = std::move(onFailed);
    }

    // One product is enough for the shop. Tests with offers put in the products that those offers
    // sell.
    Catalog catalog{{.name = "gems_060", .price = "1 €"}};
    std::string log;
    Callback<> grant;
    Callback<> fail;
};

class ShopScreensTest : public GiftsTest {
protected:
    ShopScreensTest()
    {
        m_player.SetLevelReached(45);
        // Else purchases would wait until the search for a server has failed.
        m_player.orvel.isOnline = false;
    }

    template <class T> bool IsOpen() { return m_player.Get<PopupManager>().IsPopupOpen<T>(); }
    int GetGems() { return m_player.Count(ItemType::HardCurrency); }
    // Makes a callback that adds a word to m_log, so a test can see which of several were called
    // and how often. The pointer is kept, not the text, so pass a literal.
    Callback<> Note(const char* what)
    {
        return {m_player.Get<PopupManager>(), [this, what] { m_log += what; }};
    }
    void SellFor(int gems)
    {
        // Notes "pays " if the gems are there already, and "bought " if they had to be bought
        // first and now suffice.
        PopupShop::OfferToBuyGemsIfNecessary(
            m_player.Get<ZarnInventory>(), m_player.Get<PopupManager>(), gems, "test", Note("bought "), Note("pays "));
        m_player.Step(1);
    }
    void OpenShop()
    {
        m_player.GetPopup<PopupShop>().Open({.properties = {.showCloseButton = true}});
        m_player.Step(1);
    }
    // Needs an open shop. Buys the first small item, checks that the confirmation shows gems and
    // no hammers, and closes it.
    void BuyGems()
    {
        m_player.Tap("small-item(Copy)");
        EXPECT_TRUE(m_player.IsShown("Items/Gems"));
        EXPECT_FALSE(m_player.IsShown("Items/Hammers"));
        m_player.Tap("PopupPurchaseSuccess(Copy)/Frame/Close", 2);
    }
    std::size_t CountGoods() { return m_player.Find("PopupShop(Copy)")->GetAllInChildren<ShopItem>().size(); }

    // They begin at once.
    void BeginOffers(const std::vector<std::string>& ids, const std::string& product, const std::string& more = {})
    {
        // Joins one JSON object for each id with commas; they all sell the same product. The text
        // in more is put in as it is before the closing brace, so it has to begin with a comma, as
        // in , "valueTag": "!".
        std::string offers;
        for (const std::string& id : ids)
            offers += (offers.empty() ? "" : ",") + (R"({"triggerType": "GameStart", "triggerValue": 1, "duration": 86400, "offerID": ")" + id)
                + R"(", "iapID": ")" + product + "\"" + more + "}";
        m_player.Get<RemoteAppConfig>().SetFromJson(R"({"targetedOfferConfig": {"targetedOffers": [)" + offers + "]}}");
        // The configuration has to be set before this, since the offers are made from it.
        m_player.Get<TargetedOfferManager>().InitializeOffers();
        m_player.Step(0.1);
        // A failure here leaves this helper but not the test that called it.
        ASSERT_EQ(m_player.Get<TargetedOfferManager>().GetActiveOffers().size(), ids.size());
    }
    std::shared_ptr<TargetedOffer> GetOffer(const std::string& id) { return m_player.Get<TargetedOfferManager>().GetOfferById(id); }
    void OpenOffer(const std::string& id)
    {
        // The offer decides which popup it gets: one of type CharacterToken opens
        // PopupCharacterOffer, the plain ones PopupSpecialOffer.
        PopupSpecialOffer::GetPopup(m_player.Get<PopupManager>(), *GetOffer(id)).Open({.offer = GetOffer(id), .originScreen = "test"});
        m_player.Step(1);
    }

    std::string m_log;
};

}

TEST_F(ShopScreensTest, WhoeverSellsForGemsGoesOnOnceThereAreEnough)
{
    // Exactly the price is enough, and the shop stays closed.
    m_player.Give(ItemType::HardCurrency, 10);
    SellFor(10);
    // Reads the log and empties it in one go, so the next sale is judged alone.
    EXPECT_EQ(std::exchange(m_log, {}), "pays ");
    EXPECT_FALSE(IsOpen<PopupShop>());

    // The pack brings 60 gems: 10 + 60 is just 70. Nothing is deducted here, as paying is left to
    // the caller.
    SellFor(70);
    BuyGems();
    EXPECT_EQ(std::exchange(m_log, {}), "bought ");
    EXPECT_EQ(GetGems(), 70);

    // After one more pack there are 130 gems, still too few for 1000. Neither this purchase nor
    // closing the shop may tell the seller to go on.
    SellFor(1000);
    BuyGems();
    SellFor(1000);
    m_player.Tap("PopupShop(Copy)/Frame/Close");
    EXPECT_EQ(m_log, "");
    EXPECT_EQ(GetGems(), 130);
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(ShopScreensTest, AChoiceOfProductsLeadsToAllOthers)
{
    m_player.Get<RemoteAppConfig>().SetFromJson(R"({"shopConfig": {
        "products": [
            {"productId": "gems_060", "name": "shop.gems_1", "bundleItems": [{"type": "HardCurrency", "amount": 60}]},
            {"productId": "gems_130", "name": "shop.gems_2", "badge": 2, "background": 99, "bundleItems": [{"type": "HardCurrency", "amount": 130}]},
            {"productId": "offer_party_040", "name": "shop.bundle_party", "offer": true, "bundleItems": [{"type": "Lives", "id": "unlimited", "amount": 90}]},
            {"productId": "moon", "name": "shop.gems_6"}
        ],
        "visible": ["moon", "offer_party_040"]}})");
    const LogCapture log;
    OpenShop();
    // Two products are set as visible, but the store's catalog has no moon. It is left out with a
    // warning, and one remains.
    EXPECT_EQ(CountGoods(), 1U);
    // Ninety minutes are shown in whole hours, so the half hour is dropped.
    EXPECT_EQ(m_player.GetText("small-item(Copy)/Amount/Amount"), "1h");
    EXPECT_TRUE(log.Has(LogLevel::Warning, "Could not find item in Orvel catalog: moon"));
    m_player.Tap("More");
    EXPECT_EQ(CountGoods(), 2U);
    EXPECT_FALSE(m_player.IsShown("More"));
}

TEST_F(ShopScreensTest, NothingElseHappensWhileTheStoreIsAtWork)
{
    SlowStore store;
    Container own{&m_player.stage.GetServices()};
    own.Offer<IStore>(store);
    // Popups under this root get the SlowStore from here on. The store and the container are
    // locals and have to last as long as the popups use them.
    m_player.Get<PopupManager>().GetPopupRoot().SetContainer(own);
    const auto pressBack = [this] {
        m_player.stage.GetInput().Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
        m_player.Step(1);
    };
    OpenShop();
    m_player.Tap("small-item(Copy)");
    // Neither a second tap nor the back key may have an effect while the purchase is open: the log
    // still holds one product and the shop stays.
    m_player.TapAnyway("small-item(Copy)");
    pressBack();
    EXPECT_EQ(store.log, "gems_060 ");
    EXPECT_TRUE(IsOpen<PopupShop>());

    // A failed purchase ends in a message. Once that is accepted, the same item can be bought
    // again.
    store.fail();
    m_player.Step(1);
    EXPECT_TRUE(IsOpen<PopupGenericMessage>());
    m_player.Tap("Accept");
    m_player.Tap("small-item(Copy)");
    EXPECT_EQ(store.log, "gems_060 gems_060 ");

    // Another player has logged in meanwhile.
    m_player.Get<PopupManager>().CloseAllPopups();
    m_player.Step(1);
    store.grant();
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());

    OpenShop();
    m_player.Tap("small-item(Copy)");
    // Destroyed rather than closed, in the middle of a purchase, so whatever blocks the input must
    // not depend on the shop to be removed.
    m_player.Find("PopupShop(Copy)")->Destroy();
    m_player.Step(1);
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen()) << "nobody would ever take the cover away";

    // With nothing to sell, a message comes up. After it is accepted no empty shop may stay
    // behind.
    store.catalog.clear();
    OpenShop();
    m_player.Tap("Accept", 2);
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(ShopScreensTest, WhatWasBoughtIsShownWithoutWaitingLongForTheServer)
{
    SilentOrvel orvel(m_player.stage.GetRuntime());
    Container own{&m_player.stage.GetServices()};
    own.Offer<Orvel>(orvel);
    // The handler that sends the requests now talks to the silent server instead of the fixture's
    // offline one.
    m_player.Get<ServerRequestHandler>().Inject(own);
    OpenShop();
    // The confirmation is not there after 1.5 seconds, but by 3 the wait has been given up and the
    // 60 gems are counted.
    m_player.Tap("small-item(Copy)", 1.5);
    EXPECT_FALSE(IsOpen<PopupPurchaseSuccess>());
    m_player.Step(1.5);
    EXPECT_EQ(m_player.Get<PopupManager>().GetStatusBar().GetCounter(ItemType::HardCurrency).number->GetValue(), 60);
    m_player.Tap("PopupPurchaseSuccess(Copy)/Frame/Close", 2);

    // The same has to hold for an offer, which is bought through another popup.
    BeginOffers({"friend"}, "offer_friend_quenna", R"(, "offerType": "CharacterToken")");
    OpenOffer("friend");
    m_player.Tap("Buy", 3);
    EXPECT_TRUE(IsOpen<PopupPurchaseSuccess>());
}

TEST_F(ShopScreensTest, PurchaseShowsAllThatWasInIt)
{
    // The order differs from the one given here: the token cards come first, 7 before 5. The 1440
    // minutes are 24 hours and read "1d".
    m_player.GetPopup<PopupPurchaseSuccess>().Open({.name = "shop.bundle_party",
        .bundleItems = {{ItemType::CharacterTokens, "tirlo_kavu", 5}, {ItemType::PowerUp, "hammer", 2}, {ItemType::Lives, "unlimited", 1440},
            {ItemType::SoftCurrency, "", 9}, {ItemType::CharacterTokens, "tirlo_quenna", 7}}});
    m_player.Step(1);
    std::string shown;
    for (const auto& item : m_player.Find("PopupPurchaseSuccess(Copy)/Frame/Items")->GetChildren())
        if (item->IsActive())
            shown += item->GetName() + " " + item->Find("Amount")->Get<Text>()->GetText() + ", ";
    EXPECT_EQ(shown, "tokens(Copy) 7, tokens(Copy) 5, Hammers 2, UnlimitedLives 1d, ");
    EXPECT_FLOAT_EQ(m_player.Find("Items/tokens(Copy)")->GetInChildren<CardOffer>()->GetObject().GetScale().x, 0.3F);
}

TEST_F(ShopScreensTest, PagesTurnFromOfferToOffer)
{
    BeginOffers({"a", "b", "c"}, "offer_party_040", R"(, "valueTag": "!")");
    OpenOffer("b");
    // Drags once, lets the page turn and asks for the open popup anew, so the answer holds even if
    // turning has replaced it.
    const auto drag = [this](float way) {
        m_player.Find("PopupSpecialOffer(Copy)")->Get<SpecialOffersNavigation>()->HandleDrag(way);
        m_player.Step(1);
        return m_player.Get<PopupManager>().GetOpenedPopup<PopupSpecialOffer>()->GetCurrentOffer()->GetOfferID();
    };
    EXPECT_EQ(m_player.Find("Frame/Pages")->GetChildren().size(), 3U);
    // The offer b was opened, and it is the second of three, so the active dot is at index 1.
    EXPECT_EQ(m_player.Find("Frame/Pages")->GetChildren()[1]->GetName(), "page-dot-active(Copy)");
    EXPECT_TRUE(m_player.IsShown("Badge/Value"));
    EXPECT_FALSE(m_player.IsShown("Badge/Discount"));
    EXPECT_EQ(drag(-1), "b") << "too slow";
    // A negative way turns forward and a positive one back. The pages form a ring: a follows c,
    // and back from a leads to c.
    EXPECT_EQ(drag(-50), "c");
    EXPECT_EQ(drag(-50), "a");
    EXPECT_EQ(drag(50), "c");
}

TEST_F(ShopScreensTest, GemsOfAnOfferFlyIntoTheStatusBar)
{
    m_player.Give(ItemType::HardCurrency, 5);
    BeginOffers({"party"}, "offer_party_040");
    OpenOffer("party");
    // A single offer has no pages to turn, and without a tag it has no badge.
    EXPECT_FALSE(m_player.IsShown("Frame/Pages"));
    EXPECT_FALSE(m_player.IsShown("Frame/Badge"));
    EXPECT_EQ(m_player.GetText("Others/First/Amount"), "3");
    m_player.Tap("Buy", 0.5);
    // Five gems were there and the bundle brings 130. The counter in the status bar trails behind
    // until they have flown.
    EXPECT_EQ(GetGems(), 135) << "the player has them before they are seen";
    const ValueToText& counter = *m_player.Get<PopupManager>().GetStatusBar().GetCounter(ItemType::HardCurrency).number;
    EXPECT_LT(counter.GetValue(), 135);
    m_player.Step(12);
    EXPECT_EQ(counter.GetValue(), 135);
    EXPECT_FALSE(IsOpen<PopupSpecialOffer>());
    EXPECT_FALSE(GetOffer("party")->GetActive());
}

TEST_F(ShopScreensTest, GemsThatComeLaterAreNotCountedBefore)
{
    SlowStore store;
    store.catalog = {{.name = "offer_party_040"}};
    Container own{&m_player.stage.GetServices()};
    own.Offer<IStore>(store);
    // Has to come before BeginOffers, so that the offers made there buy from the SlowStore.
    m_player.Get<TargetedOfferFactory>().Inject(own);
    m_player.Give(ItemType::HardCurrency, 5);
    BeginOffers({"party"}, "offer_party_040");
    OpenOffer("party");
    m_player.Tap("Buy");
    // The answer that should have brought them was lost.
    store.grant();
    // The purchase succeeded but no gems reached the inventory. The counter must not run ahead of
    // it at any second, and the popup still has to close.
    for (int second = 1; second <= 12; second++) {
        m_player.Step(1);
        EXPECT_EQ(m_player.Get<PopupManager>().GetStatusBar().GetCounter(ItemType::HardCurrency).number->GetValue(), 5) << second;
    }
    EXPECT_FALSE(IsOpen<PopupSpecialOffer>());
}

TEST_F(ShopScreensTest, TokensOfAnOfferLetTheCharacterGrow)
{
    BeginOffers({"friend"}, "offer_friend_quenna", R"(, "offerType": "CharacterToken")");
    const CharacterDatabase& characters = m_player.Get<CharacterDatabase>();
    // Compared with the level afterwards, so the test does not depend on how many levels the
    // tokens are worth.
    const int levelBefore = characters.GetCharacterLevel("tirlo_quenna");
    OpenOffer("friend");
    EXPECT_TRUE(m_player.IsShown("Stage/Card"));
    EXPECT_FALSE(m_player.IsShown("Panel/Card"));
    EXPECT_FALSE(m_player.IsShown("Stage/Picture")) << "the figure itself is there";
    m_player.Tap("Buy");
    EXPECT_GT(characters.GetCharacterLevel("tirlo_quenna"), levelBefore);
    EXPECT_EQ(m_player.Count(ItemType::PowerUp, "super_swap"), 3);
    // The confirmation comes first; the scene with the character follows once it is closed.
    m_player.Tap("PopupPurchaseSuccess(Copy)/Frame/Close", 2);
    EXPECT_TRUE(IsOpen<PopupRewardScene>());
}

TEST_F(ShopScreensTest, AFriendWhoWasPaidForIsShownWheneverTheTokensCome)
{
    SlowStore store;
    store.catalog = {{.name = "offer_friend_quenna"}, {.name = "offer_friend_borum"}};
    Container own{&m_player.stage.GetServices()};
    own.Offer<IStore>(store);
    m_player.Get<TargetedOfferFactory>().Inject(own);
    // A login on the way can have taken them, and an answer that was lost brings them later.
    for (const bool areLate : {false, true}) {
        // The flag is the index as well: false takes the first product, whose tokens come before
        // the store answers, and true the second, whose tokens come after.
        const std::string& product = store.catalog[areLate].name;
        BeginOffers({product}, product, R"(, "offerType": "CharacterToken")");
        // Puts the bundle straight into the inventory, playing the part of the server.
        const auto receive = [&] { m_player.Get<ZarnInventory>().Grant(GetOffer(product)->GetShopProduct()->bundleItems, "Test"); };
        OpenOffer(product);
        m_player.Tap("Buy");
        if (!areLate)
            receive();
        store.grant();
        m_player.Step(1);
        EXPECT_TRUE(IsOpen<PopupPurchaseSuccess>()) << product;
        // Late means while the confirmation is already open. Closing it must lead to the reward
        // scene all the same.
        if (areLate)
            receive();
        m_player.Tap("PopupPurchaseSuccess(Copy)/Frame/Close", 2);
        EXPECT_TRUE(IsOpen<PopupRewardScene>()) << product;
        // The second round needs a screen without popups, or it would find the scene of the first.
        m_player.Get<PopupManager>().CloseAllPopups();
        m_player.Step(1);
    }
}

TEST_F(ShopScreensTest, OfferButtonTakesTurns)
{
    BeginOffers({"friend"}, "offer_friend_quenna", R"(, "offerType": "CharacterToken")");
    auto& button
        = m_player.stage.GetTemplates().Create<TargetedOfferButton>(TemplateName("shop/offer-button"), m_player.Get<PopupManager>().GetPopupRoot());
    const auto setup = [&](const std::shared_ptr<TargetedOffer>& offer) {
        // The callback is tied to the button and notes which offer had been shown when its turn
        // ended.
        button.Setup(offer, {button, [this](const auto& shown) { m_log += shown->GetOfferID() + " "; }});
        m_player.Step(0.1);
    };
    setup(GetOffer("friend"));
    // The same offer set twice must not leave two cards on the button.
    setup(GetOffer("friend"));
    EXPECT_EQ(button.GetObject().GetAllInChildren<CardOffer>().size(), 1U);
    // Long enough for a turn to end by itself, and the callback may come just once.
    m_player.Step(20);
    EXPECT_EQ(m_log, "friend ");
    m_player.Tap("offer-button(Copy)");
    EXPECT_TRUE(m_player.IsShown("PopupCharacterOffer(Copy)"));
    m_log.clear();
    GetOffer("friend")->SetActive(false);
    m_player.Step(0.1);
    EXPECT_EQ(m_log, "friend ") << "once it was bought, another one takes its place";
    // Without an offer the button hides itself.
    setup(nullptr);
    EXPECT_FALSE(button.GetObject().IsActive());
}

}
