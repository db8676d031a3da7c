/*
 * Answers requests for texts in the current language, whose number lives in a stored record.
 * OnEnable hands the record to the storage, chooses a language if the record has none, and only
 * then listens to the Ui, so requests meet a language that is already set. A lookup passes from
 * the key's name to its id, then to the language's provider and the text.
 */
#include "ui/localization/LocalizationModel.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/Order.h"
#include "engine/device/Device.h"
#include "engine/log/Log.h"
#include "engine/ui/Ui.h"
#include "persistence/StorageModel.h"
#include "ui/localization/LocalizationProviders.h"

namespace Game::Models
{
REGISTER_TYPE(LocalizationModel, Order::Model)
REGISTER_TYPE_AS("LocalizationModel.Data", LocalizationModel::Data)

LocalizationModel::Data::Data()
{
    SetUUID("3141e40c345d1044789913c215d798d9");
}

LocalizationLanguageID LocalizationModel::Data::Language() const
{
    // The cast accepts any number, so the name decides: a number without one counts as None, and
    // OnEnable then chooses a language anew.
    const auto language = static_cast<LocalizationLanguageID>(LanguageIDCurrent);
    return NameOf(language).empty() ? LocalizationLanguageID::None : language;
}

void LocalizationModel::Data::SetLanguageIDCurrent(LocalizationLanguageID language)
{
    WriteData([&] { LanguageIDCurrent = static_cast<int>(language); });
}

void LocalizationModel::Data::Describe(Fields& fields)
{
    DataBase::Describe(fields);
    fields("LanguageIDCurrent", LanguageIDCurrent);
}

void LocalizationModel::OnEnable()
{
    _storageModel->TryProcessing(_data);
    if (LanguageIDCurrent() == LocalizationLanguageID::None)
        SetLanguageIDCurrent(_isAutoDetectLanguage ? DetectLanguage() : _languageIDDefault);
    Listen(Ui::Current().TextOfKey, &LocalizationModel::TextOfKey);
    Ui::Current().OnChangeTexts();
}

std::string LocalizationModel::TextOfKey(std::string key)
{
    auto id = LocalizationKeyID::None;
    // None has no text, and GetString would throw for it. A key that can't be resolved is returned
    // itself, so the label shows which one it is.
    if (ParseEnum(key, id) && id != LocalizationKeyID::None)
        return GetString(id);
    Log::Error("There is no text of the key \"" + key + "\"");
    return key;
}

LocalizationLanguageID LocalizationModel::DetectLanguage() const
{
    auto language = LocalizationLanguageID::None;
    return ParseEnum(Device::Current().systemLanguage, language) && language != LocalizationLanguageID::None
               ? language
               : _languageIDDefault;
}

void LocalizationModel::SetLanguageIDCurrent(LocalizationLanguageID language)
{
    _data->SetLanguageIDCurrent(language);
}

void LocalizationModel::SetLanguage(LocalizationLanguageID language)
{
    // The language must be set before the event, as listeners fetch their texts with GetString,
    // which reads the current language.
    SetLanguageIDCurrent(language);
    OnChangeLanguage();
    Ui::Current().OnChangeTexts();
}

void LocalizationModel::SaveData()
{
    _storageModel->SaveIfChanged(*_data);
}

std::string LocalizationModel::GetString(LocalizationKeyID key) const
{
    return GetString(LanguageIDCurrent(), key);
}

std::string LocalizationModel::GetString(LocalizationLanguageID language, LocalizationKeyID key) const
{
    return _languageProvider->Item(language)->Item(key);
}

void LocalizationModel::Describe(Fields& fields)
{
    fields("_languageProvider", _languageProvider);
    fields("_languageIDDefault", _languageIDDefault);
    fields("_isAutoDetectLanguage", _isAutoDetectLanguage);
    fields("_storageModel", _storageModel);
}
} // namespace Game::Models
