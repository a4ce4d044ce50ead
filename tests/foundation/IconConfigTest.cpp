/*
 * Checks how icons and avatar pictures are looked up, first in small configs read from text, then
 * in the content files themselves. A lookup that finds nothing answers with null, an empty sprite
 * or the first picture, depending on the method. A LogCapture has to exist before the calls whose
 * warnings it is asked about.
 */
#include "foundation/definitions/IconConfig.h"
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "foundation/GameRandom.h"
#include "foundation/definitions/AvatarConfig.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(IconConfig, FindsTheFirstIconOfAnItem)
{
    const auto icons = engine::Record<IconConfig>::ReadText(R"({
        "iapGraphics": [{"itemType": "SoftCurrency", "id": "pile", "sprite": "pile"}, {"itemType": "SoftCurrency", "sprite": "coin"}],
        "powerupGraphics": [{"itemType": "PowerUp", "id": "hammer", "sprite": "hammer"}],
        "scrollLockGraphics": [{"itemType": "Unknown", "id": "CollectKeys", "sprite": "key"}],
        "rewardConfigs": [{"itemType": "Lives", "icon": "heart"}],
        "newLevelFeatures": [{"itemType": "SoftCurrency", "id": "pile", "sprite": "other"}, {"itemType": "Unknown", "id": "Glue", "sprite": "glue"}]
    })",
        "icons");

    struct Case {
        ItemType type;
        const char* id;
        const char* sprite;
    };
    // An empty id finds the entry that has none, so coin wins though pile stands before it. For
    // pile itself the match in iapGraphics comes before the one in newLevelFeatures.
    for (const Case& c : {Case{ItemType::SoftCurrency, "", "coin"}, Case{ItemType::SoftCurrency, "pile", "pile"},
             Case{ItemType::Unknown, "CollectKeys", "key"}, Case{ItemType::Unknown, "Glue", "glue"}}) {
        const IconConfig::IconMapping* icon = icons.FindIcon(c.type, c.id);
        ASSERT_TRUE(icon) << c.sprite;
        EXPECT_EQ(icon->sprite.GetText(), c.sprite);
    }
    const engine::LogCapture log;
    EXPECT_FALSE(icons.FindIcon(ItemType::Lives, "unlimited"));
    EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "Icon type=Lives id='unlimited' not found"));

    EXPECT_EQ(icons.GetIconSprite(PowerUp::Hammer).GetText(), "hammer");
    EXPECT_TRUE(icons.GetIconSprite(PowerUp::None).IsEmpty());
    ASSERT_TRUE(icons.GetRewardConfig(ItemType::Lives, ""));
    // The type alone is not enough: the Lives entry has no id and so does not answer for
    // unlimited.
    EXPECT_FALSE(icons.GetRewardConfig(ItemType::Lives, "unlimited"));
    EXPECT_FALSE(icons.GetRewardConfig(ItemType::SoftCurrency, ""));
}

TEST(AvatarConfig, ShowsTheFirstPictureForStrangers)
{
    const auto avatars = engine::Record<AvatarConfig>::ReadText(R"({"avatars": {"GrobTolk": "tolk", "TirloKavu": "kavu"}})", "avatars");
    // Keys such as TirloKavu are asked for in lower snake case.
    EXPECT_EQ(avatars.GetImage("tirlo_kavu").GetText(), "kavu");
    // An unknown id gets the first picture, here that of GrobTolk, even if it begins like a known
    // one.
    EXPECT_EQ(avatars.GetImage("tirlo_dris").GetText(), "tolk");
    EXPECT_EQ(avatars.GetImage("nobody").GetText(), "tolk");
    EXPECT_TRUE(AvatarConfig().GetImage("tirlo_kavu").IsEmpty());

    GameRandom random(42);
    // The id comes back in the form that GetImage takes, not as the key is written.
    EXPECT_EQ(avatars.GetRandomAvatarId(random), "tirlo_kavu");
    EXPECT_EQ(AvatarConfig().GetRandomAvatarId(random), "");
}

TEST(ContentOfFoundation, IsReadWithoutComplaint)
{
    const engine::LogCapture log;
    const auto icons = engine::Record<IconConfig>::ReadFile(CONTENT_FOLDER + "/balance/iconConfig.json");
    const auto avatars = engine::Record<AvatarConfig>::ReadFile(CONTENT_FOLDER + "/balance/avatarConfig.json");
    // PowerUp::None is left out, since it has no sprite.
    for (const PowerUp powerUp : {PowerUp::Hammer, PowerUp::Rainbow, PowerUp::SuperSwap, PowerUp::ExtraMoves, PowerUp::SuperCharge})
        EXPECT_FALSE(icons.GetIconSprite(powerUp).IsEmpty()) << PowerUpMethods::GetId(powerUp);
    EXPECT_FALSE(avatars.GetImage("").IsEmpty());
    EXPECT_FALSE(log.Has(engine::LogLevel::Warning, ""));
}

}
