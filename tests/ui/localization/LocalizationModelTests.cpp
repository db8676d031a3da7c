/*
 * Checks how the game picks, keeps and changes its language, using the real texts of the project.
 * Start runs a new application on the same save folder, so calling it twice in a test plays a
 * restart. Whatever should outlive the restart has to be saved first through the storage. Device
 * language, default language and saved language are chosen to differ, so the result shows which of
 * them won.
 */
#include "core/ids/LocalizationKeyID.h"
#include "engine/device/Device.h"
#include "engine/log/Log.h"
#include "engine/scene/ObjectReader.h"
#include "persistence/StorageModel.h"
#include "ProjectFolder.h"
#include "ui/localization/LocalizationModel.h"

#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

using Core::Storage::StorageModel;
using Game::Models::LocalizationModel;
using Key = LocalizationKeyID;
using Language = LocalizationLanguageID;

namespace
{
// A piece of JSON without braces or a comma at its ends, because Start puts it among the fields of
// the model.
constexpr auto ownDefault = R"("_languageIDDefault": "German")";

// A game with the player's texts, which can be restarted on one save folder.
class Localization : public testing::Test
{
protected:
    Localization() { std::filesystem::remove_all(folder); }
    ~Localization() override
    {
        // The application has to be gone before the folder that it saves to is deleted.
        application.reset();
        std::filesystem::remove_all(folder);
    }

    Language Start(const std::string& systemLanguage, const std::string& settings = ownDefault)
    {
        application.reset();
        application.emplace(
            ApplicationSettings{.dataFolder = PROJECT_FOLDER "/data", .saveFolder = folder, .isStepped = true});
        // Must come before the models are read, because they choose the language as they start.
        Device::Current().systemLanguage = systemLanguage;
        const JsonDocument scene(
            R"([{"name": "Models", "components": [{"type": "StorageModel"}, {"type": "LocalizationModel",
            "_languageProvider": "LocalizationLanguageProvider", "_storageModel": "Models", )" +
            settings + "}]}]");
        Ref<GameObject> models = application->Scenes().Add(std::move(ObjectReader("test").Read(scene.Root()).at(0)));
        storage = models->GetComponent<StorageModel>();
        model = models->GetComponent<LocalizationModel>();
        return model->LanguageIDCurrent();
    }

    std::filesystem::path folder =
        std::filesystem::path(testing::TempDir()) / ("localization " + std::to_string(getpid()));
    std::optional<Application> application;
    Ref<StorageModel> storage;
    Ref<LocalizationModel> model;
};
} // namespace

TEST_F(Localization, BeginsInTheDevicesLanguageIfTheGameHasIt)
{
    EXPECT_EQ(Start("Russian"), Language::Russian);
    // Neither a language the game lacks nor the name "None" may be chosen, so the default steps
    // in.
    EXPECT_EQ(Start("Japanese"), Language::German);
    EXPECT_EQ(Start("None"), Language::German);
    EXPECT_EQ(Start("Russian", std::string(ownDefault) + R"(, "_isAutoDetectLanguage": false)"), Language::German);
}

TEST_F(Localization, KeepsTheLanguageThroughRestartsAndAResetOfTheGame)
{
    Start("Russian");
    storage->SaveChanged();
    EXPECT_EQ(Start("French"), Language::Russian) << "chosen once, at the first start";

    model->SetLanguage(Language::Korean);
    storage->SaveChanged();
    // Clearing the saved game must spare the language. Korean is neither the default nor the
    // device's language, so it can only come from the save.
    storage->ClearTracked();
    EXPECT_EQ(Start("French"), Language::Korean);
}

TEST_F(Localization, ChoosesAnewIfNoLanguageWasSaved)
{
    for (const char* saved : {"0", "12", "-1"})
    {
        std::filesystem::create_directories(folder);
        // The file bears the same name as the _uuid inside it. The stream is a temporary that
        // closes at the end of the statement, so the file is complete before the game starts.
        std::ofstream(folder / "3141e40c345d1044789913c215d798d9")
            << R"({"_uuid":"3141e40c345d1044789913c215d798d9","LanguageIDCurrent":)" << saved << "}";
        EXPECT_EQ(Start("French"), Language::French) << saved;
    }
}

TEST_F(Localization, TextsFollowTheChosenLanguage)
{
    Start("English");
    struct View : Object
    {
        std::string text;
        Ref<LocalizationModel> model;
        // Asks the model from within the event, so the new language has to be in force before
        // listeners are told.
        void SetTexts() { text = model->GetString(Key::PauseMenu_Language_Current); }
    } view;
    view.model = model;
    model->OnChangeLanguage.Add(&view, &View::SetTexts);

    model->SetLanguage(Language::Russian);
    EXPECT_EQ(view.text, "Русский");
    // Emptied so that only a second call of SetTexts can fill it again.
    view.text.clear();
    model->SetLanguage(Language::Russian);
    EXPECT_EQ(view.text, "Русский") << "told again for the same language";
    // A text can be asked for in another language without changing the current one.
    EXPECT_EQ(model->GetString(Language::French, Key::Tutorial_Eat_Meat), "Mange la viande");
    EXPECT_THROW(model->GetString(Key::None), std::out_of_range);
}
