/*
 * Shows the result of a finished event, taken from the first unclaimed event reward in the
 * inventory, and lets the player claim it. UpdateView copies the bundle's id, its source data and
 * the displayed rewards into members, and Claim works from these later. Without a bundle or
 * readable source data the frame is hidden and OnEnterOpened closes the popup. Claim reports the
 * rewards, claims the bundle in the inventory and then has the server connection send its queue,
 * after which the final ranking is fetched for analytics.
 */
#include "screens/events/PopupEOCClaim.h"
#include "engine/core/Enumeration.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/events/EventTitle.h"
#include "services/ILocalization.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/analytics/AnalyticsEvents.h"
#include "ui/widgets/ReceivableItemElement.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupEOCClaim> TYPE;

void PopupEOCClaim::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_analytics, m_calendarEvents, m_networkManager, m_inventory);
}

void PopupEOCClaim::UpdateView()
{
    const ItemBundle* bundle = m_inventory->GetFirstUnclaimedBundleOfType(ItemBundleSource::EventReward);
    // m_source stays empty both when there is no bundle and when its source data can't be read, so
    // the bundle may be used below without another null check.
    m_source = bundle ? ReadEventReward(*bundle) : std::nullopt;
    m_frame->SetActive(m_source.has_value());
    if (!m_source)
        return;
    m_bundleId = bundle->id;
    ShowEvent();
    ShowRewards(bundle->items);
}

void PopupEOCClaim::DebugOpen()
{
    if (!m_inventory->HasUnclaimedBundlesOfType(ItemBundleSource::EventReward)) {
        ItemBundle reward{.id = "debug", .source = ItemBundleSource::EventReward, .items = {{ItemType::SoftCurrency, "", 50}}};
        reward.sourceData.text = R"({"id": "debug", "type": "StarTournament", "score": 33, "rank": 4})";
        std::vector<ItemBundle> bundles{std::move(reward)};
        // SetUnclaimedBundles gets a complete list, so the bundles that were already there are
        // added after the made-up one. That one stands first in the list.
        for (const auto& [id, bundle] : m_inventory->GetUnclaimedBundles())
            bundles.push_back(bundle);
        m_inventory->SetUnclaimedBundles(std::move(bundles));
    }
    Open();
}

void PopupEOCClaim::OnEnterOpened()
{
    // UpdateView could only hide the frame; the popup itself is closed here, once it has finished
    // opening.
    if (!m_source)
        Close();
}

void PopupEOCClaim::ShowEvent()
{
    m_position->SetText(FormatText(m_localization->GetString("popup.eoc.finished.position"), m_source->rank));
    // The source data names its events by strings of its own: "SpaceRace" is the event that the
    // title knows as EndOfContent.
    if (m_source->type == "SpaceRace") {
        m_title->Show(CalendarEventType::EndOfContent);
        m_finishedMessage->SetText(m_localization->GetString("popup.eoc.finished.message"));
    } else if (m_source->type == "StarTournament") {
        m_title->Show(CalendarEventType::StarTournament);
        m_finishedMessage->SetText(m_localization->GetString("popup.startournament.finished.message"));
    }
}

void PopupEOCClaim::ShowRewards(const std::vector<BundleItem>& items)
{
    for (const Ref<ReceivableItemElement>& slot : m_rewards)
        slot->GetObject().SetActive(false);
    m_shownRewards.clear();
    // The number of rewards shown so far is also the index of the next free slot. With two slots
    // and three items, the second of which has no icon, the first and the third item are shown.
    for (const BundleItem& item : items) {
        if (m_shownRewards.size() == m_rewards.size()) {
            LogError("Not enough reward slots");
            continue;
        }
        ReceivableItemElement& slot = *m_rewards[m_shownRewards.size()];
        if (!slot.SetItem(item.type, item.id, item.amount)) {
            LogError(FormatText("Icon for {0} '{1}' reward not found", GetEnumeratorName(item.type), item.id));
            continue;
        }
        slot.GetObject().SetActive(true);
        m_shownRewards.push_back(item);
    }
    // This goes by what the bundle holds, not by what found a slot, so a missing icon doesn't turn
    // a reward into the text for no rewards.
    const bool hasRewards = !items.empty();
    m_rewardRow->SetActive(hasRewards);
    m_claimMessage->GetObject().SetActive(hasRewards);
    m_claimMessage->SetText(m_localization->GetString("popup.eoc.claim.message"));
    m_noRewardsMessage->SetActive(!hasRewards);
    m_claimLabel->SetText(m_localization->GetString(hasRewards ? "popup.eoc.claim.button" : "popup.eoc.norewards.claim.button"));
}

void PopupEOCClaim::Claim()
{
    // The button is switched off right below, so a second tap ends here and the bundle is claimed
    // once.
    if (!IsOpened() || !m_claimButton->IsInteractable())
        return;
    LogInfo("Claiming EOC event rewards");
    m_claimButton->SetInteractable(false);
    for (const BundleItem& reward : m_shownRewards)
        m_analytics->ClaimedRewardFromEventEnd(reward, m_source->type);
    m_inventory->Claim(m_bundleId);
    GameServerConnection& server = m_networkManager->GetConnection();
    const Callback<> close = server.WaitBriefly({*this, [this] {
                                                     Dispatch<GameSignals::InventorySync>();
                                                     Close();
                                                 }});
    // Nobody waits for the ranking, which only the makers want to know.
    const auto report = [close, events = m_calendarEvents, analytics = m_analytics, source = *m_source] {
        close();
        events->DownloadLeaderboard(
            source.id, {*analytics, [analytics, type = source.type](const EventRankingInfo& ranking) { analytics->EventComplete(type, ranking); }});
    };
    // The report is tied to the analytics service and holds copies of the event data and the
    // service pointers. It reads no members of the popup, which may have closed by the time the
    // server answers.
    server.SendOperationQueueToServer({*m_analytics, report});
}

}
