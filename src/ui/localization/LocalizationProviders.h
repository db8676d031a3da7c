#pragma once

#include "core/ids/Ids.h"
#include "core/providers/Provider.h"

namespace Game::Providers
{
// All texts of one language. Its file lists them by the names of their keys; missing or empty texts are taken from the
// language that is named as "fallback".
class LocalizationDataProvider : public Core::Providers::ProviderScriptable<LocalizationKeyID, std::string>
{
public:
    LocalizationDataProvider();
    std::string Item(LocalizationKeyID key) const override;
    void Describe(Fields& fields) override;

private:
    Ref<LocalizationDataProvider> _fallback;
};

// The texts of every language.
class LocalizationLanguageProvider
    : public Core::Providers::ProviderScriptable<LocalizationLanguageID, Ref<LocalizationDataProvider>>
{
};
} // namespace Game::Providers
