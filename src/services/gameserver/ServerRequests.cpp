/*
 * Holds the record code for the parameter types of the requests, and writes logged operations as
 * JSON texts.
 */
#include "services/gameserver/ServerRequests.h"
#include "engine/core/RecordCode.h"
#include "meta/inventory/InventorySerializer.h"

template struct engine::Record<zarn::NoParameters>;
template struct engine::Record<zarn::OperationParameters>;
template struct engine::Record<zarn::ConnectFacebookParameters>;
template struct engine::Record<zarn::ChapterRequestParameters>;
template struct engine::Record<zarn::ChangeNameRequestParameters>;
template struct engine::Record<zarn::ChangeAvatarRequestParameters>;
template struct engine::Record<zarn::LeaderboardRequestParameters>;

namespace zarn {

// The texts keep the order of the log. Each pointer is dereferenced, so none may be null.
std::vector<JsonText> WriteOperations(std::span<const std::unique_ptr<OperationBase>> operations)
{
    std::vector<JsonText> written;
    for (const std::unique_ptr<OperationBase>& operation : operations)
        written.push_back({InventorySerializer::SerializeForServer(*operation)});
    return written;
}

}
