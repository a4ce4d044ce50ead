#pragma once

namespace zarn {

// Whom the last login has found.
enum class UserLoginStatuses {
    // Nobody: it has failed, or is not over yet.
    Unknown = 0,
    SameUser = 1,
    NewUser = 2,
    // The player whose social network account was used.
    SwitchedUser = 3,
    // The same player, who now has linked such an account.
    UpgradedUser = 4,
};

}
