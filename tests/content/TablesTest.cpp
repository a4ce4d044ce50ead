#include "engine/core/Files.h"
#include "engine/core/Record.h"
#include "foundation/definitions/AvatarConfig.h"
#include "foundation/definitions/IconConfig.h"
#include "foundation/definitions/IconMappingGroup.h"
#include "level/BoosterConfigs.h"
#include "level/BoosterLoader.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/features/FeatureConfig.h"
#include "puzzle/boosters/ChargingBoosterTirlo.h"
#include "puzzle/boosters/grobs/GrobBoosters.h"
#include "screens/map/MapRoads.h"
#include "services/Localization.h"
#include "services/config/RemoteAppConfigData.h"
#include "services/levels/LevelInfoConfig.h"
#include "tests/Folders.h"
#include "tests/puzzle/GridPicture.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <set>

namespace zarn {

namespace {

void ExpectPicture(engine::ImageName image)
{
    EXPECT_FALSE(image.IsEmpty());
    EXPECT_TRUE(std::filesystem::exists(CONTENT_FOLDER + "/art/" + image.GetText() + ".svg")) << image.GetText();
}

void ExpectText(const std::string& key)
{
    static const LocalizationTools::Strings TEXTS = LocalizationTools(CONTENT_FOLDER + "/strings").GetStrings(Localization::DEFAULT_LOCALE);
    EXPECT_TRUE(TEXTS.contains(key)) << key;
}

}

TEST(Content, CharactersHaveTheirPicturesTextsAndSkills)
{
    const auto icons = engine::Record<IconConfig>::ReadFile(CONTENT_FOLDER + "/balance/iconConfig.json");
    const auto avatars = engine::Record<AvatarConfig>::ReadFile(CONTENT_FOLDER + "/balance/avatarConfig.json");
    const auto all = engine::Record<Characters>::ReadFile(CONTENT_FOLDER + "/balance/characters.json");
    std::set<std::string> faces;
    for (const CharacterConfig& character : all.characters) {
        SCOPED_TRACE(character.GetCharacterID());
        for (const engine::ImageName image :
            {character.GetCollectionImage(), character.GetCollectionDetailImage(), character.GetCollectionBubbleImage(),
                character.GetCollectionArrowImage(), character.GetAbilityImage(), character.GetAbilityImageAlternative()})
            ExpectPicture(image);
        for (const std::string& key : {character.GetDisplayNameKey(), character.GetCollectionAbilityNameKey(),
                 character.GetCollectionAbilityDescriptionKey(), character.GetStatName(1), character.GetStatName(2), character.GetStatName(3)})
            ExpectText(key);
        ExpectPicture(avatars.GetImage(character.GetCharacterID()));
        faces.insert(avatars.GetImage(character.GetCharacterID()).GetText());
        EXPECT_TRUE(icons.FindIcon(ItemType::CharacterTokens, character.GetCharacterID()));
        EXPECT_TRUE(icons.GetRewardConfig(ItemType::CharacterTokens, character.GetCharacterID()));
        for (const int stat : {1, 2, 3})
            EXPECT_GT(character.GetStatForLevel(character.GetMaxLevel(), stat), 0) << "never grows in " << character.GetStatName(stat);
        if (CharacterTypeMethods::IsTirlo(character.GetCharacter())) {
            EXPECT_NE(BoosterLoader::GetBoosterShot(character.GetCharacter()), TileObjectType::Empty);
        }
    }
    EXPECT_EQ(faces.size(), all.characters.size()) << "two have the same face";
}

// A charge is a whole number, so a few percent more may come to nothing.
TEST(Content, RuvosLightChargesEveryTirloMoreWheneverItGrows)
{
    const auto all = engine::Record<Characters>::ReadFile(CONTENT_FOLDER + "/balance/characters.json").characters;
    const CharacterConfig& ruvo = *std::ranges::find(all, CharacterType::GrobRuvo, &CharacterConfig::GetCharacter);
    const auto getCharge = [&ruvo](const CharacterConfig& tirlo, int level) {
        GridPicture picture("z\n", {{'z', {.type = TileObjectType::RuvoBooster}}});
        ChargingBoosterTirlo booster(BoosterConfigs::Get(tirlo, 1), picture.playfield);
        const auto helper = GrobBoosters::Create(CharacterType::GrobRuvo, BoosterConfigs::Get(ruvo, level), picture.playfield);
        booster.OnObjectDisposed(picture.At(0, 0));
        booster.OnTurnEnded();
        return booster.GetChargePercentage();
    };
    for (int level = 2; level <= ruvo.GetMaxLevel(); level++) {
        if (ruvo.GetPowerForLevel(level) == ruvo.GetPowerForLevel(level - 1))
            continue;
        for (const CharacterConfig& character : all)
            if (CharacterTypeMethods::IsTirlo(character.GetCharacter())) {
                EXPECT_GT(getCharge(character, level), getCharge(character, level - 1)) << character.GetCharacterID() << ", level " << level;
            }
    }
}

TEST(Content, ItemsHaveTheirPicturesAndTexts)
{
    const auto icons = engine::Record<IconConfig>::ReadFile(CONTENT_FOLDER + "/balance/iconConfig.json");
    for (const auto* list : {&icons.GetIapIcons(), &icons.GetPowerupIcons(), &icons.GetScrollLockIcons(), &icons.GetNewLevelFeatures()})
        for (const IconConfig::IconMapping& icon : *list)
            ExpectPicture(icon.sprite);
    for (const IconConfig::IconMapping& icon : icons.GetPowerupIcons())
        ExpectText(PowerUpMethods::GetUnlockTextKey(PowerUpMethods::GetPowerUp(icon.id)));
}

TEST(Content, FeaturesPinatasAndProductsHaveTheirPicturesAndTexts)
{
    const auto features = engine::Record<FeatureConfig>::ReadFile(CONTENT_FOLDER + "/balance/featureConfig.json");
    for (const FeatureConfig::Feature& feature : features.GetFeatures()) {
        ExpectPicture(feature.image);
        ExpectText(feature.titleLocKey);
        ExpectText(feature.messageLocKey);
    }
    const RemoteAppConfigData rules = RemoteAppConfigData::Load(CONTENT_FOLDER + "/balance");
    ExpectText(rules.gachaConfig->starPinata.pinataName);
    for (const PinataOffer& offer : rules.gachaConfig->pinataMenuOffers)
        ExpectText(offer.pinata.pinataName);
    for (const ShopProduct& product : rules.shopConfig->products)
        ExpectText(product.name);
}

// A chapter without its road or its neighbors' signs leaves the map empty.
TEST(Content, ChaptersHaveTheirPicturesAndRoads)
{
    const auto looks = engine::Record<ChapterConfig>::ReadFile(CONTENT_FOLDER + "/balance/chapterConfig.json");
    const auto saga = engine::Record<LevelInfoConfig::LevelPack>::ReadFile(CONTENT_FOLDER + "/LevelData/levels_manifest.json");
    const auto maps = engine::Record<MapRoads>::ReadFile(CONTENT_FOLDER + "/art/scenery/paths.json");
    const std::string cards = *engine::ReadFile(CONTENT_FOLDER + "/templates/screens/PopupChapterNavigation.json");
    for (const LevelInfoConfig::Chapter& chapter : saga.chapters) {
        SCOPED_TRACE(chapter.name);
        ASSERT_LT(static_cast<std::size_t>(chapter.themeIndex), looks.chapters.size()) << "chapterConfig.json has no such row";
        const ChapterConfig::Chapter& look = looks.chapters[static_cast<std::size_t>(chapter.themeIndex)];
        ExpectPicture(engine::ImageName("ui/chapter-sign-" + look.chapterDisplayName.substr(look.chapterDisplayName.find('.') + 1)));
        EXPECT_TRUE(maps.roads.contains("map-" + look.id));
        EXPECT_NE(cards.find("\"scenery/chapter-" + look.id + '"'), cards.npos) << "PopupChapterNavigation has no picture of it";
    }
}

TEST(Content, QuestsAndBadgesHaveTheirPictures)
{
    const RemoteAppConfigData rules = RemoteAppConfigData::Load(CONTENT_FOLDER + "/balance");
    const auto questIcons = engine::Record<IconMappingGroup>::ReadFile(CONTENT_FOLDER + "/balance/questIcons.json");
    const auto badgeIcons = engine::Record<AutogeneratedIconMappingGroup>::ReadFile(CONTENT_FOLDER + "/balance/badgeIcons.json");
    for (const DailyQuestConfig& quest : rules.dailyQuestConfig->questConfigs)
        ExpectPicture(questIcons.GetIcon(quest.iconId));
    std::set<AchievementType> types;
    for (const Badge* badge : rules.badgeConfig->GetAllBadges()) {
        SCOPED_TRACE(badge->iconId);
        ExpectPicture(badge->GetIcon(&badgeIcons));
        EXPECT_TRUE(types.insert(badge->type).second) << "another badge has its type";
    }
}

}
