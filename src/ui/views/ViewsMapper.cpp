/*
 * Finds the row of a view id by position in ViewTable.
 */
#include "ui/views/ViewsMapper.h"

#include "core/Order.h"

namespace Game::Views
{
REGISTER_TYPE(ViewsMapper, Order::Model)

ViewConfigData ViewsMapper::Item(ViewConfigID key) const
{
    // Id 1 is at index 0. None wraps around to the largest value and fails the check below.
    const auto index = static_cast<std::size_t>(key) - 1;
    if (index >= Datas().size())
        throw std::out_of_range("there is no view with id " + std::to_string(static_cast<int>(key)));
    return Datas()[index];
}
} // namespace Game::Views
