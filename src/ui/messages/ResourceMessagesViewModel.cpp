#include "ui/messages/ResourceMessagesViewModel.h"

#include "core/Order.h"

namespace Game::Models
{
REGISTER_TYPE(ResourceMessagesViewModel, Order::Model)

void ResourceMessagesViewModel::Describe(Fields& fields)
{
    fields("TimeShowMessage", _timeShowMessage);
    fields("AcceleratedShowTimeAfterMessages", _acceleratedShowTimeAfterMessages);
    fields("MergedMessageShowTime", _mergedMessageShowTime);
}
} // namespace Game::Models
