#pragma once

#include "engine/scene/Asset.h"

namespace Core::Providers
{
// The base of assets that provide a value by an interface of their own.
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

namespace SO_Variables_General
{
// A number that several objects share.
class FloatVariable : public Asset
{
public:
    float Value = 0;
    void Describe(Fields& fields) override { fields("Value", Value); }
};
} // namespace SO_Variables_General
