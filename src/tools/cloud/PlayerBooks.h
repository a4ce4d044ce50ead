#pragma once
#include "services/gameserver/ServerReplies.h"

namespace zarn {

// What a game server knows about one player.
class PlayerBooks {
public:
    PlayerStateResponse state{.serverTime = 1'800'000'000'000,
        .profile = PlayerProfileResponse{.id = "player"},
        .inventory
        = InventoryResponse{.items = {{.type = static_cast<int>(ItemType::SoftCurrency)}, {.type = static_cast<int>(ItemType::HardCurrency)}}}};

    // Otherwise, what the player reaches in events is up to whoever keeps the books.
    bool countsEvents = false;

    int& GetCount(ItemType type, const std::string& id = {});
    // Takes over the player's log. What it has already it passes over, and the first operation that the player cannot afford ends it.
    void Apply(const engine::json::array& operations);

private:
    bool Apply(const engine::json::object& operation);
    RawInventoryItem& GetItem(ItemType type, const std::string& id);
    CalendarEventInfo& GetEvent(const std::string& id);
    // Unlimited lives begin at this time, or after those that run already.
    void Give(const BundleItem& item, std::int64_t time);
    bool Take(ItemType type, const std::string& id, int amount);
};

}
