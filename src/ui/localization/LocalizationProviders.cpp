/*
 * Looks up a text in one language and, where it is empty, in the languages named as fallback, one
 * after another.
 */
#include "ui/localization/LocalizationProviders.h"

namespace Game::Providers
{
REGISTER_TYPE(LocalizationDataProvider)
REGISTER_TYPE(LocalizationLanguageProvider)

LocalizationDataProvider::LocalizationDataProvider()
{
    _data.values.resize(NamesOf(LocalizationKeyID()).Entries().size() - 1); // None has no text
}

std::string LocalizationDataProvider::Item(LocalizationKeyID key) const
{
    const std::string& text = _data[key];
    // The search ends at the first filled text or at a language without a fallback, which returns
    // its empty text.
    return text.empty() && _fallback ? _fallback->Item(key) : text;
}

void LocalizationDataProvider::Describe(Fields& fields)
{
    fields("fallback", _fallback);
    for (const auto& [key, name] : NamesOf(LocalizationKeyID()))
        if (key != 0)
            fields(std::string(name).c_str(), _data[static_cast<LocalizationKeyID>(key)]);
}
} // namespace Game::Providers
