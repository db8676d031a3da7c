#pragma once

#include "engine/scene/Asset.h"

namespace Core::Providers
{
// The base of assets that tell a value by an interface of their own.
class ValueProviderScriptable : public Asset
{
};

class IDamageValueProvider
{
public:
    virtual ~IDamageValueProvider() = default;
    virtual float DamageValue() const = 0;
};
} // namespace Core::Providers
