/*
 * Carries a problem report from its creation, through an optional form, to sending.
 * CreateUserReport asks the service for a report, OnCreated attaches the saves and keeps it in
 * CurrentUserReport, SubmitUserReport adds the texts and sends it, and OnSent lets it go. These
 * steps record their progress in flags and in that pointer; Update reads them through State in
 * each frame and switches the popups and the shade to match. The service's answers are matched by
 * number or by pointer, so a late one for a dropped report is ignored.
 */
#include "services/reports/UserReportingScript.h"

#include "core/ids/LocalizationKeyID.h"
#include "core/ids/LocalizationLanguageID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ModelsSystem.h"
#include "engine/device/Analytics.h"
#include "engine/device/Device.h"
#include "engine/device/Services.h"
#include "engine/device/UserReports.h"
#include "engine/files/SaveFolder.h"
#include "engine/files/Zip.h"
#include "engine/input/Input.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/time/Routine.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "persistence/StorageModel.h"
#include "services/reports/PicturePreview.h"
#include "ui/localization/LocalizationModel.h"
#include "ui/views/ViewBase.h"
#include "ui/views/ViewsSystem.h"
#include "ui/views/WindowViewControllerBase.h"

namespace Game
{
REGISTER_TYPE(UserReportingScript)

namespace Views
{
// A view under the form that stops the game. It can be closed like any window.
class UserReportPopupView : public ViewBase
{
};
REGISTER_TYPE(UserReportPopupView)

class UserReportPopupViewController : public WindowViewControllerBase<UserReportPopupView>
{
};
REGISTER_TYPE(UserReportPopupViewController)
} // namespace Views

namespace
{
UserReports& Service()
{
    return *Services::Current().userReports;
}

std::string ValueOf(const UserReport& report, const char* name, const char* unknown)
{
    const auto found = report.deviceData.find(name);
    return found == report.deviceData.end() ? unknown : found->second;
}
} // namespace

// Switches itself off if a part of the form is missing. The data's reader has already logged which.
void UserReportingScript::Awake()
{
    const bool isWhole = SummaryInput && DescriptionInput && CategoryDropdown && DescriptionWarning &&
                         ThumbnailViewer && UserReportButton && UserReportForm && SubmittingStartPopup &&
                         SubmittingPopup && ErrorPopup && ProgressText;
    // IsEnabled is kept in the condition, so a script that was already switched off isn't switched
    // on by a complete form.
    SetEnabled(isWhole && IsEnabled());
}

void UserReportingScript::OnEnable()
{
    Listen(Service().OnCreated, &UserReportingScript::OnCreated);
    Listen(Service().OnProgress, &UserReportingScript::OnProgress);
    Listen(Service().OnSent, &UserReportingScript::OnSent);
    Listen(SummaryInput->OnValueChanged, &UserReportingScript::OnChangeSummary);
}

void UserReportingScript::Start()
{
    Service().Configure(IsSelfReporting, SendEventsToAnalytics);
}

UserReportingScript::UserReportingState UserReportingScript::State() const
{
    using enum UserReportingState;
    // The state is derived from the flags and the report, so there is no separate value to keep in
    // step. In silent mode a held report still counts as Idle, which keeps the form and the shade
    // away.
    if (!CurrentUserReport)
        return isCreatingUserReport ? CreatingUserReport : Idle;
    if (IsInSilentMode)
        return Idle;
    return isSubmitting ? SubmittingForm : ShowingForm;
}

void UserReportingScript::OnSecretButton()
{
    static constexpr double longestPause = 0.3; // seconds
    const double now = Time::UnscaledNow();
    // The tap after a pause only resets the count, so with 10 in clicksToOpenSecret the report
    // opens on the 11th quick tap. The count then runs on past 10, so further taps of the same
    // series don't match again.
    if (now - lastClickTime >= longestPause)
        clickCountSecret = 0;
    else if (++clickCountSecret == clicksToOpenSecret)
        CreateUserReport();
    lastClickTime = now;
}

void UserReportingScript::CreateUserReport()
{
    // Taps and the hotkey both come through here, so this is where a second report is refused
    // while one is being created or held.
    if (!IsEnabled() || isCreatingUserReport || CurrentUserReport)
        return;
    DescriptionWarning->SetActive(false);
    const auto texts = Core::Model<Models::LocalizationModel>();
    std::vector<std::string> categories;
    for (const LocalizationKeyID category : Categories)
        categories.push_back(texts->GetString(category));
    CategoryDropdown->SetOptions(std::move(categories));
    // Set before the service is called, because OnCreated drops an answer that finds this flag
    // off.
    isCreatingUserReport = true;
    _waitEnd = Time::UnscaledNow() + _longestWait;
    Service().ClearScreenshots();
    Service().TakeScreenshot(2048, 2048);
    Service().TakeScreenshot(512, 512);
    Service().Create(++_number);
}

void UserReportingScript::OnCreated(int number, const std::shared_ptr<UserReport>& report)
{
    // The number is compared first, so an answer to an older request leaves the flag of the
    // current one alone. The exchange lets only the first matching answer through.
    if (number != _number || !std::exchange(isCreatingUserReport, false))
        return; // the player has given up waiting
    if (!report)
    {
        StartRoutine(ShowError());
        return;
    }
    if (report->projectId.empty())
        Log::Warning("The user report has no project");
    try
    {
        // Attach adds the saves last, so if reading or packing them throws, the platform and the
        // user's ID are already in the report.
        Attach(*report);
    }
    catch (const std::exception& error)
    {
        Log::Error(error.what()); // a report without saves is better than none
    }
    CurrentUserReport = report;
    SetThumbnail(*report);
    if (IsInSilentMode)
        SubmitUserReport();
}

void UserReportingScript::Attach(UserReport& report) const
{
    // "Android" and "1.2" become "Android.1.2"; if the device data has neither entry, the result
    // is "Unknown.0.0".
    report.dimensions.emplace_back(
        "Platform.Version", ValueOf(report, "Platform", "Unknown") + "." + ValueOf(report, "Version", "0.0"));
    report.attachments.push_back({"User ID", "UserID.txt", "text/plain", Services::Current().analyticsA->UserId()});

    const std::filesystem::path root = Core::Model<Core::Storage::StorageModel>()->SaveRootPath();
    SaveFolder::Open(root, false)->Wait(); // until running writes are finished
    std::vector<std::filesystem::path> records = Files::List(root);
    std::erase_if(records, std::not_fn(SaveFolder::IsRecord));
    const TemporaryFolder folder(SAVE_ARCHIVE);
    const std::filesystem::path archive = folder.Path() / SAVES_ZIP;
    WriteZip(archive, records);
    // The archive's bytes are copied into the report, so it no longer depends on the temporary
    // folder once this method returns.
    report.attachments.push_back({"Saves", SAVES_ZIP, "text/plain", Files::Read(archive)});
}

void UserReportingScript::SetThumbnail(const UserReport& report) const
{
    // Shows the last picture of the report; CreateUserReport asks for the 512 by 512 one last.
    // Without a picture the viewer keeps what it had.
    if (!report.screenshots.empty() && !report.screenshots.back().empty())
        ThumbnailViewer->SetPicture(report.screenshots.back());
}

bool UserReportingScript::IsSummaryLongEnough() const
{
    const std::string& text = SummaryInput->GetText();
    // Counts UTF-8 characters instead of bytes by skipping continuation bytes, which have the form
    // 10xxxxxx. A Cyrillic word of 6 letters takes 12 bytes but counts as 6.
    const auto isStartOfSign = [](char byte) { return (static_cast<unsigned char>(byte) & 0xC0) != 0x80; };
    // Spaces and tabs count towards the length, so a text made up only of them has to be refused
    // separately.
    return text.find_first_not_of(" \t") != text.npos &&
           static_cast<float>(std::ranges::count_if(text, isStartOfSign)) >= summaryMinSigns;
}

void UserReportingScript::OnChangeSummary(std::string)
{
    // Typing can only take the warning away. It appears in SubmitUserReport, so the player isn't
    // warned before trying to send.
    if (IsSummaryLongEnough())
        DescriptionWarning->SetActive(false);
}

// The form keeps its texts until the report has arrived.
void UserReportingScript::SubmitUserReport()
{
    if (isSubmitting || !CurrentUserReport)
        return;
    // Silent mode skips the check, as there is no form in which the player could write a summary.
    if (!IsInSilentMode && !IsSummaryLongEnough())
        return DescriptionWarning->SetActive(true);
    // Set before Send, because OnSent ignores an answer that finds this flag off.
    isSubmitting = true;
    _waitEnd = Time::UnscaledNow() + _longestWait;
    UserReport& report = *CurrentUserReport;
    report.summary = SummaryInput->GetText();
    // A negative choice turns into a huge unsigned number and fails the range check, so the report
    // is sent without a category.
    const auto category = static_cast<std::size_t>(CategoryDropdown->Value());
    if (category < Categories.size())
    {
        // In English, for the people who read the reports.
        const std::string name =
            Core::Model<Models::LocalizationModel>()->GetString(LocalizationLanguageID::English, Categories[category]);
        report.dimensions.emplace_back("Category", name);
        report.fields.emplace_back("Category", name);
    }
    report.fields.emplace_back("Description", DescriptionInput->GetText());
    UserReportSubmitting();
    // Puts the text back to zero, or it would show the last progress of an earlier report until
    // the service announces some.
    OnProgress(CurrentUserReport, 0);
    Service().Send(CurrentUserReport);
}

void UserReportingScript::OnProgress(const std::shared_ptr<UserReport>& report, float progress)
{
    if (report == CurrentUserReport)
        ProgressText->SetText(Text::Format("{0:P}", progress));
}

void UserReportingScript::OnSent(const std::shared_ptr<UserReport>& report, bool hasArrived)
{
    // After a cancel CurrentUserReport is null or a newer report, so a late answer can't end the
    // wrong one.
    if (report != CurrentUserReport || !std::exchange(isSubmitting, false))
        return;
    // GiveUpWaiting passes this very member as the report, so the parameter may become null here
    // and mustn't be used below. On failure the texts stay in the form for another try.
    CurrentUserReport = nullptr;
    if (hasArrived)
        ClearForm();
    else
        StartRoutine(ShowError());
}

void UserReportingScript::CancelUserReport()
{
    // Dropping the pointer is enough to ignore later progress and the answer, even if the service
    // goes on sending.
    CurrentUserReport = nullptr;
    isSubmitting = false;
    ClearForm();
}

void UserReportingScript::ClearForm()
{
    SummaryInput->SetText("");
    DescriptionInput->SetText("");
}

Routine UserReportingScript::ShowError()
{
    // Only a flag is set, and ShowScreens turns it into the popup, so the error can be seen while
    // the state is already Idle.
    isShowingError = true;
    co_await Seconds(10);
    isShowingError = false;
}

void UserReportingScript::Update()
{
    const Input& input = Input::Current();
    if (IsHotkeyEnabled && input.IsHeld(Key::LeftShift) && input.IsHeld(Key::LeftAlt) && input.IsPressed(Key::B))
        CreateUserReport();
    // One deadline serves both waits, since a new report is refused while another is held.
    // Unscaled time keeps it running while the game stands still.
    if ((isCreatingUserReport || isSubmitting) && Time::UnscaledNow() > _waitEnd)
        GiveUpWaiting();
    ShowScreens();
}

void UserReportingScript::GiveUpWaiting()
{
    // Plays the missing answer through the usual handlers, so the flags are cleared and the error
    // is shown as for a real failure. A real answer that comes later is then ignored by their
    // first checks.
    Log::Error("The service for reports doesn't answer");
    if (isCreatingUserReport)
        OnCreated(_number, nullptr);
    else
        OnSent(CurrentUserReport, false);
}

void UserReportingScript::ShowScreens()
{
    const UserReportingState state = State();
    UserReportButton->SetInteractable(state == UserReportingState::Idle);
    SubmittingStartPopup->SetActive(state == UserReportingState::CreatingUserReport);
    UserReportForm->SetActive(state == UserReportingState::ShowingForm);
    SubmittingPopup->SetActive(state == UserReportingState::SubmittingForm);
    ErrorPopup->SetActive(isShowingError);
    HoldGame(state == UserReportingState::ShowingForm || state == UserReportingState::SubmittingForm);
}

void UserReportingScript::HoldGame(bool holds)
{
    const Ref<Views::ViewsSystem> views = Views::ViewsSystem::Instance();
    // This runs in each frame, and _shade tells whether the game is already held, so work is done
    // only on a change. If Show gives no view, the next frame tries again.
    if (!views || holds == static_cast<bool>(_shade))
        return;
    if (holds)
    {
        _shade = views->Show(ViewConfigID::UserReportPopup);
        if (_shade)
            _shade->OnHide.Add(this, &UserReportingScript::OnClosedByPlayer);
        return;
    }
    // Must come before Hide, or the script's own closing would count as the player's and clear
    // texts that are kept after a failed sending.
    _shade->OnHide.Remove(this, &UserReportingScript::OnClosedByPlayer);
    views->Hide(std::exchange(_shade, nullptr));
}

void UserReportingScript::OnClosedByPlayer(Ref<Views::IView>)
{
    _shade->OnHide.Remove(this, &UserReportingScript::OnClosedByPlayer);
    // The view is already going, so only the reference is dropped; HoldGame then finds nothing to
    // hide.
    _shade = nullptr;
    CancelUserReport();
}

void UserReportingScript::Describe(Fields& fields)
{
    fields("SummaryInput", SummaryInput);
    fields("DescriptionInput", DescriptionInput);
    fields("CategoryDropdown", CategoryDropdown);
    fields("Categories", Categories);
    fields("DescriptionWarning", DescriptionWarning);
    fields("ThumbnailViewer", ThumbnailViewer);
    fields("UserReportButton", UserReportButton);
    fields("UserReportForm", UserReportForm);
    fields("SubmittingStartPopup", SubmittingStartPopup);
    fields("SubmittingPopup", SubmittingPopup);
    fields("ErrorPopup", ErrorPopup);
    fields("ProgressText", ProgressText);
    fields("IsHotkeyEnabled", IsHotkeyEnabled);
    fields("IsInSilentMode", IsInSilentMode);
    fields("IsSelfReporting", IsSelfReporting);
    fields("SendEventsToAnalytics", SendEventsToAnalytics);
    fields("clicksToOpenSecret", clicksToOpenSecret);
    fields("summaryMinSigns", summaryMinSigns);
    // This key has no underscore, unlike the member it fills.
    fields("longestWait", _longestWait);
}

void UserReportingScript::Methods(MethodList& list)
{
    Component::Methods(list);
    list("OnSecretButton", &UserReportingScript::OnSecretButton);
    list("SubmitUserReport", &UserReportingScript::SubmitUserReport);
    list("CancelUserReport", &UserReportingScript::CancelUserReport);
}
} // namespace Game
