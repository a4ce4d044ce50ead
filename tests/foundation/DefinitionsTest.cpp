/*
 * Checks the functions that translate enumerators into identifiers, sides, features and analytics
 * names, and back. Loops over GetEnumerators compare each identifier with the enumerator's name in
 * lower snake case, so a new enumerator is checked without a change here. Tables of cases cover
 * what does not follow from a name.
 */
#include "foundation/StringUtils.h"
#include "foundation/definitions/CharacterType.h"
#include "foundation/definitions/PowerUp.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(CharacterTypeMethods, IdentifiersNameCharactersExactly)
{
    using namespace CharacterTypeMethods;
    for (const auto& [type, name] : engine::GetEnumerators<CharacterType>()) {
        // None is the exception to the naming rule: its identifier is empty, and the empty
        // identifier leads back to it.
        EXPECT_EQ(GetId(type), type == CharacterType::None ? "" : StringUtils::ToLowerSnakeCase(name));
        EXPECT_EQ(GetCharacterType(GetId(type)), type);
    }
    EXPECT_EQ(GetId(CharacterType::None), "");
    // A number without an enumerator gives an empty identifier here, while the power-ups below
    // throw for one.
    EXPECT_EQ(GetId(CharacterType(150)), "");
    EXPECT_EQ(GetCharacterType(""), CharacterType::None);
    // The capital letter is enough to miss: identifiers are compared exactly, and an unknown one
    // gives None instead of an error.
    EXPECT_EQ(GetCharacterType("Tirlo_kavu"), CharacterType::None);
    EXPECT_TRUE(IsTirloId("tirlo_navra"));
    EXPECT_FALSE(IsTirloId("grob_tolk"));
}

TEST(CharacterTypeMethods, SidesFollowFromTheValue)
{
    using namespace CharacterTypeMethods;
    struct Case {
        int value;
        bool tirlo, grob;
    };
    // The hundreds themselves belong to no side: 101 to 199 are Tirlo, and Grob begins at 201. A
    // character's number therefore decides its side.
    for (const Case& c : {Case{0, false, false}, Case{100, false, false}, Case{101, true, false}, Case{199, true, false}, Case{200, false, false},
             Case{201, false, true}}) {
        EXPECT_EQ(IsTirlo(CharacterType(c.value)), c.tirlo) << c.value;
        EXPECT_EQ(IsGrob(CharacterType(c.value)), c.grob) << c.value;
    }
}

TEST(PowerUpMethods, KnowsEachPowerUpByIdentifierAndFeature)
{
    using namespace PowerUpMethods;
    for (const auto& [powerUp, name] : engine::GetEnumerators<PowerUp>()) {
        // Unlike CharacterType::None, PowerUp::None follows the rule and has a name of its own as
        // identifier.
        EXPECT_EQ(GetId(powerUp), StringUtils::ToLowerSnakeCase(name));
        EXPECT_EQ(GetPowerUp(GetId(powerUp)), powerUp);
    }
    // The enumerator's name is not its identifier, which is in lower case.
    EXPECT_THROW(GetPowerUp("Hammer"), std::invalid_argument);
    EXPECT_THROW(GetId(PowerUp(7)), std::invalid_argument);
    // GetPowerUpType reports an unknown value with another exception type than GetId, which
    // matters to callers that catch it.
    EXPECT_THROW(GetPowerUpType(PowerUp(7)), std::out_of_range);

    EXPECT_EQ(GetEquivalentUnlockableFeature(PowerUp::None), UnlockableFeature::Undefined);
    EXPECT_EQ(GetEquivalentPowerup(UnlockableFeature::Undefined), PowerUp::None);
    // A feature that is no power-up gives None and does not throw.
    EXPECT_EQ(GetEquivalentPowerup(UnlockableFeature::Pinata), PowerUp::None);
    // The first pair is spelled out because the list takes its element type from it; the bare
    // braces after it have none.
    for (const auto& [powerUp, feature] : {std::pair(PowerUp::Hammer, UnlockableFeature::Powerup_Hammer),
             {PowerUp::Rainbow, UnlockableFeature::Powerup_Rainbowbubble}, {PowerUp::SuperSwap, UnlockableFeature::Powerup_Superswap},
             {PowerUp::ExtraMoves, UnlockableFeature::Powerup_ExtraMoves}, {PowerUp::SuperCharge, UnlockableFeature::Powerup_SuperCharge}}) {
        EXPECT_EQ(GetEquivalentUnlockableFeature(powerUp), feature) << GetId(powerUp);
        EXPECT_EQ(GetEquivalentPowerup(feature), powerUp) << GetId(powerUp);
    }
    EXPECT_TRUE(IsPowerUp(UnlockableFeature::Powerup_SuperCharge));
    EXPECT_FALSE(IsPowerUp(UnlockableFeature::Pinata));
}

TEST(PowerUpMethods, SuperSwapServesBeforeAndInALevel)
{
    using namespace PowerUpMethods;
    struct Case {
        PowerUp powerUp;
        bool inLevel, before;
        const char* analytics;
    };
    // SuperSwap is the only one of these with both uses, and analytics counts it as a boost before
    // the level.
    for (const Case& c : {Case{PowerUp::Hammer, true, false, "powerup"}, Case{PowerUp::Rainbow, true, false, "powerup"},
             Case{PowerUp::SuperSwap, true, true, "pre_boost"}, Case{PowerUp::ExtraMoves, false, true, "pre_boost"},
             Case{PowerUp::SuperCharge, false, true, "pre_boost"}}) {
        EXPECT_EQ(CanBeUsedAsInlevelBooster(c.powerUp), c.inLevel) << GetId(c.powerUp);
        EXPECT_EQ(CanBeUsedAsPrelevelBooster(c.powerUp), c.before) << GetId(c.powerUp);
        EXPECT_EQ(GetAnalyticsActionSub1(c.powerUp), c.analytics) << GetId(c.powerUp);
    }
}

}
