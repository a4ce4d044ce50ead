/*
 * Lists the kinds of reward a piñata can give, the likeliest first. UpdateView picks the loot
 * table, lets the calculator turn it into probabilities per category, matches these with the rows
 * configured in m_configs, and hands each match to AddRow. The caller's onClose is attached only
 * when the popup leaves.
 */
#include "screens/gifts/PopupPinataInfo.h"
#include "engine/core/TextFormatter.h"
#include "engine/draw/Figure.h"
#include "engine/draw/Figures.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/IconConfig.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/gacha/GachaManager.h"
#include "screens/gifts/ProbabilityElement.h"
#include "services/ILocalization.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupPinataInfo> TYPE;

void PopupPinataInfo::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_characters, m_icons, m_templates, m_figures, m_gachaManager, m_calculator);
}

// Takes the last piñata of the menu, so the configuration must have at least one: back() on an
// empty list is undefined.
void PopupPinataInfo::DebugOpen() { Open({.offer = m_gachaManager->GetConfig().GetData().pinataMenuOffers.back().pinata}); }

void PopupPinataInfo::UpdateView()
{
    const Pinata& offer = m_props.offer;
    m_pinataName->SetText(m_localization->GetString(m_props.isFree ? "popup.pinata.offers.free" : offer.pinataName));
    m_pinata->SetSkin(m_figures->GetSkin(offer.animationSkin));
    // The free daily table wins if it exists; otherwise the category's own table serves, for the
    // free piñata as well.
    std::shared_ptr<const GachaLootTable> table = m_props.isFree ? m_gachaManager->GetLootTable(LootTableCategory::FreeDailyPinata) : nullptr;
    if (!table)
        table = m_gachaManager->GetLootTable(offer.category);
    if (!table)
        return LogError("Could not fetch loot table for pinata " + std::string(GetEnumeratorName(offer.category)));

    const GachaProbabilityCalculator::Probabilities probabilities = m_calculator->GetCalculatedProbabilities(*table);
    std::vector<std::pair<const ProbabilityElementConfig*, float>> rows;
    for (const auto& [category, probability] : probabilities)
        if (const auto config = std::ranges::find(m_configs, category, &ProbabilityElementConfig::category); config != m_configs.end())
            rows.emplace_back(&*config, probability);
    // Descending, and stable so that equal odds keep the calculator's order: 0.1, 0.6, 0.1 becomes
    // 0.6 and then the two 0.1 as they came.
    std::ranges::stable_sort(rows, std::ranges::greater(), [](const auto& row) { return row.second; });
    for (const auto& [config, probability] : rows)
        AddRow(*config, probability, m_calculator->FindOnlyCharacter(*table, config->category));
}

void PopupPinataInfo::AddRow(const ProbabilityElementConfig& config, float probability, std::optional<CharacterType> character)
{
    auto& row = m_templates->Create<ProbabilityElement>(m_row, *m_rows);
    row.SetProbability(probability);
    // If the category can only give one character, the row names that character and uses its icon.
    // A character missing from the database falls through to the general row; a missing icon
    // leaves the template's picture.
    if (const CharacterConfig* only = character ? m_characters->FindByType(*character) : nullptr) {
        if (const IconConfig::IconMapping* icon = m_icons->FindIcon(ItemType::CharacterTokens, only->GetCharacterID()))
            row.SetImage(icon->sprite);
        row.SetDescription(FormatText(m_localization->GetString("odds.tokens"), m_localization->GetString(only->GetDisplayNameKey())));
        return;
    }
    row.SetDescription(m_localization->GetString(config.localizationKey));
    if (config.sceneObject.IsEmpty())
        row.SetImage(config.sprite);
    else
        row.ReplaceImage(m_templates->Create(config.sceneObject, row.GetObject()));
}

void PopupPinataInfo::OnExitClosing()
{
    // Here and not with each wish to close, of which there can be several.
    SubscribeOnExitClosing(m_props.onClose);
    Popup::OnExitClosing();
}

}
