#pragma once

#include "core/ids/LocalizationLanguageID.h"
#include "engine/scene/Component.h"
#include "persistence/DataBase.h"

namespace Core::Storage
{
class StorageModel;
}
namespace Game::Providers
{
class LocalizationLanguageProvider;
}

namespace Game::Models
{
// Gives every text of the game in the player's language. Labels whose data name a key, {"textKey": "PauseMenu_Name"},
// change with the language by themselves, and cursors are shown anew; code that sets other texts must set them again on
// OnChangeLanguage:
//     view.SetTitle(localizationModel->GetString(LocalizationKeyID::PauseMenu_Name))
class LocalizationModel : public Component
{
public:
    // Survives a reset of the game. The loading scene reads it before this model is there.
    class Data : public Core::Storage::DataBase, public Core::Storage::IImmortal
    {
    public:
        Data();
        int LanguageIDCurrent = 0;
        // None if the player hasn't chosen a language yet, or if the saved value isn't one.
        LocalizationLanguageID Language() const;
        void SetLanguageIDCurrent(LocalizationLanguageID language);
        void Describe(Fields& fields) override;
    };

    Event<> OnChangeLanguage;

    LocalizationLanguageID LanguageIDCurrent() const { return _data->Language(); }
    void SetLanguageIDCurrent(LocalizationLanguageID language); // doesn't raise the event
    void SetLanguage(LocalizationLanguageID language);
    void SaveData(); // at once, if the record was changed

    // Throw std::out_of_range for None.
    std::string GetString(LocalizationKeyID key) const;
    std::string GetString(LocalizationLanguageID language, LocalizationKeyID key) const;

    LocalizationLanguageID LanguageIDDefault() const { return _languageIDDefault; }
    bool IsAutoDetectLanguage() const { return _isAutoDetectLanguage; }
    Ref<Providers::LocalizationLanguageProvider> LanguageProvider() const { return _languageProvider; }
    Ref<Core::Storage::StorageModel> StorageModel() const { return _storageModel; }

    void OnEnable() override;
    void Describe(Fields& fields) override;

private:
    LocalizationLanguageID DetectLanguage() const;
    std::string TextOfKey(std::string key);

    Ref<Providers::LocalizationLanguageProvider> _languageProvider;
    LocalizationLanguageID _languageIDDefault = LocalizationLanguageID::English;
    bool _isAutoDetectLanguage = true;
    Ref<Core::Storage::StorageModel> _storageModel;
    std::shared_ptr<Data> _data = Share<Data>();
};
} // namespace Game::Models
