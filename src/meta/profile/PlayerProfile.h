#pragma once
#include "engine/core/Describe.h"
#include "foundation/Flags.h"
#include <cstdint>
#include <string>

namespace zarn {

// What a player gets only once.
enum class PlayerStateFlags {
    FbConnectReward = 1,
    FreePinata = 2,
    FreePlus5MovesUsed = 4,
};
BOOST_DESCRIBE_ENUM(PlayerStateFlags, FbConnectReward, FreePinata, FreePlus5MovesUsed)
constexpr bool IsSetOfFlags(PlayerStateFlags) { return true; }

// Who the player is, for themselves and for others.
struct PlayerProfile {
    std::string nickname = {};
    // The identifier of a character.
    std::string avatar = {};
    // A set of PlayerStateFlags; the server may know more of them than we do.
    std::int64_t flags = 0;
    int level = 1;

    bool HasNickname() const { return !nickname.empty(); }
    void SetFlag(std::int64_t flag) { flags |= flag; }
    bool HasFlag(PlayerStateFlags flag) const { return (flags & static_cast<std::int64_t>(flag)) != 0; }
    // Five more moves are a present the first time that they are needed.
    bool HasFreeExtra5Moves() const { return !HasFlag(PlayerStateFlags::FreePlus5MovesUsed); }
    bool HasFreeGachaReward() const { return HasFlag(PlayerStateFlags::FreePinata); }
};

}
