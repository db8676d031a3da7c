#include "ui/views/ViewsMapper.h"

#include "core/Order.h"

namespace Game::Views
{
REGISTER_TYPE(ViewsMapper, Order::Model)

const ViewConfigData& FindViewConfig(ViewConfigID id)
{
    const auto index = static_cast<std::size_t>(id) - 1;
    if (index >= ViewTable().size())
        throw std::out_of_range("there is no view with id " + std::to_string(static_cast<int>(id)));
    return ViewTable()[index];
}
} // namespace Game::Views
