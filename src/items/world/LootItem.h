#pragma once

#include "engine/object/Fields.h"

namespace Sundrift
{
// Names the item that a resource gives.
struct LootItem
{
    const std::string& ItemName() const { return m_ItemName; }
    void Describe(Fields& fields) { fields("m_ItemName", m_ItemName); }

private:
    std::string m_ItemName;
};
} // namespace Sundrift
