/*
 * Follows the shop from its catalog to the goods that arrive. Catalog filters and reward totals
 * are asked of plain data. The other tests start PlayerServices on a temporary folder, which keeps
 * the player's state from one instance to the next. A purchase answers through one of two
 * callbacks during a later Step, so the tests step before they look.
 */
#include "engine/core/Enumeration.h"
#include "engine/core/TemporaryFolder.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(Shop, ShowsWhatTheCatalogWants)
{
    ShopConfigData data{.products = {{.productId = "gems"}, {.productId = "party", .offer = true}, {.productId = "hearts"}}};
    const auto list = [](const std::vector<ShopConfig::Product>& products) {
        std::string names;
        for (const ShopConfig::Product& product : products)
            names += product->productId + " ";
        return names;
    };
    // The data is copied here, so changing data.visible further down leaves this catalog as it is.
    const ShopConfig all(std::make_shared<const ShopConfigData>(data));
    // An empty list of visible products hides nothing. Offers such as party are visible too, but
    // stay out of the shop's own list.
    EXPECT_FALSE(all.GetHasHiddenProducts());
    EXPECT_EQ(list(all.GetVisibleProducts()), "gems party hearts ");
    EXPECT_EQ(list(all.GetShopProducts()), "gems hearts ");

    // An unknown id is passed over, and the catalog's order counts: party comes before hearts
    // although it is named last.
    data.visible = {"unknown", "hearts", "party"};
    const ShopConfig some(std::make_shared<const ShopConfigData>(data));
    EXPECT_TRUE(some.GetHasHiddenProducts());
    EXPECT_EQ(list(some.GetVisibleProducts()), "party hearts ");
}

TEST(Shop, FollowsANewCatalog)
{
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    // Taken before the catalog changes and used afterwards, so this same object has to show the
    // new list, which replaces the old one.
    const ShopConfig& shop = player.services.Get<ShopManager>().GetConfig();
    EXPECT_NE(shop.FindProduct("gems_060"), nullptr);
    player.remoteConfig->SetFromJson(R"({"shopConfig": {"products": [{"productId": "gems_070"}]}})");
    EXPECT_NE(shop.FindProduct("gems_070"), nullptr);
    EXPECT_EQ(shop.FindProduct("gems_060"), nullptr);
}

TEST(Shop, ARewardLeftToChanceHasNoTotal)
{
    using Item = RewardConfigData::RewardItem;
    const Item lives{.itemType = ItemType::Lives, .minAmount = 5, .maxAmount = 5};
    const Item gems{.itemType = ItemType::HardCurrency, .minAmount = 20, .maxAmount = 20};
    const Item someGems{.itemType = ItemType::HardCurrency, .minAmount = 1, .maxAmount = 20};
    // Picking 2 of 2 items leaves no choice, so 20 gems are certain. Picking 1 of 2 does, and so
    // does an amount from 1 to 20, which turns even the 5 fixed lives of "luck" into -1.
    const RewardConfigData config{.buckets = {{"all", 2, {lives, gems}}, {"one", 1, {lives, gems}}, {"luck", 2, {lives, someGems}}}};
    EXPECT_EQ(config.GetBucket("all")->GetItemTotalCount(ItemType::HardCurrency), 20);
    EXPECT_EQ(config.GetBucket("all")->GetItemTotalCount(ItemType::PowerUp), 0);
    EXPECT_EQ(config.GetBucket("one")->GetItemTotalCount(ItemType::Lives), -1);
    EXPECT_EQ(config.GetBucket("luck")->GetItemTotalCount(ItemType::Lives), -1);
    EXPECT_EQ(config.GetBucket("All"), nullptr);
}

TEST(Shop, EveryPurchaseEnds)
{
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    const auto buy = [&](const std::string& productId) {
        std::string end = "open";
        // Both callbacks write to a local variable, so one of them must have run before this
        // lambda returns.
        player.store->Purchase(productId, {*player.store, [&] { end = "granted"; }}, {*player.store, [&] { end = "failed"; }});
        EXPECT_EQ(end, "open") << "never within the call";
        player.Step();
        player.Step();
        return end;
    };
    EXPECT_EQ(buy("moon"), "failed");
    EXPECT_EQ(buy("gems_060"), "granted");
    EXPECT_EQ(buy("free_day"), "granted");
    EXPECT_TRUE(player.inventory->IsUnlimitedLivesActive());
    EXPECT_EQ(player.inventory->GetHardCurrency(), 120);
}

TEST(Shop, WhatIsPaidIsHandedOverOnce)
{
    const engine::TemporaryFolder folder;
    // Each call is a session of its own; the next one knows of it through the folder.
    const auto buy = [&folder](bool isScreenOpen) {
        PlayerServices player(folder.GetPath());
        // A screen takes it; without one, the store sees to it.
        const auto take = [&] {
            EXPECT_TRUE(player.inventory->HasUnclaimedBundles());
            if (isScreenOpen)
                player.network->GetConnection().ClaimAllBundles();
        };
        player.store->Purchase("gems_060", {*player.store, take}, {*player.store, [] { FAIL(); }});
        player.Step();
        player.Step();
        // Holds either way: the bundle was claimed in take, or by the store during the steps.
        EXPECT_FALSE(player.inventory->HasUnclaimedBundles());
        // Here the game is killed.
    };
    buy(true);
    buy(false);
    // A third session reads the balance. A bundle lost or handed over twice would change the sum.
    EXPECT_EQ(PlayerServices(folder.GetPath()).inventory->GetHardCurrency(), 120);
}

// All that the shop and the offers name can be bought, and means something.
TEST(Shop, TheGamesOwnProductsAreForSale)
{
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    const ShopConfig& shop = player.services.Get<ShopManager>().GetConfig();
    for (const ShopConfig::Product& product : shop.GetAllProducts())
        EXPECT_TRUE(player.store->FindItem(product->productId)) << product->productId;
    const RemoteAppConfigData shipped = RemoteAppConfigData::Load(CONTENT_FOLDER + "/balance");
    // Without offers the loop below would pass without checking anything.
    EXPECT_FALSE(shipped.targetedOfferConfig->targetedOffers.empty());
    for (const TargetedOfferInfo& offer : shipped.targetedOfferConfig->targetedOffers)
        EXPECT_TRUE(shop.FindProduct(offer.iapID)) << offer.offerID;
}

}
