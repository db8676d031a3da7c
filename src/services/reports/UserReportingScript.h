#pragma once

#include "core/ids/Ids.h"
#include "engine/object/Event.h"
#include "engine/scene/Component.h"

class Button;
class Dropdown;
class InputField;
class Label;
struct UserReport;

namespace Game
{
namespace Views
{
class IView;
}

// A picture that was made while the game runs, coarsely.
class PicturePreview;

// A form by which players report a problem, with pictures and a copy of their saves. It opens by many quick taps on a
// hidden button, or by Shift, Alt and B. While it is open the game stands still.
class UserReportingScript : public Component
{
public:
    NAMED_ENUM_IN_CLASS(UserReportingState, Idle, CreatingUserReport, ShowingForm, SubmittingForm)

    static constexpr const char* SAVE_ARCHIVE = "SaveArchive"; // a folder beside the saves
    static constexpr const char* SAVES_ZIP = "saves.zip";

    UserReportingState State() const;
    bool IsSubmitting() const { return isSubmitting; }

    void OnSecretButton();
    void CreateUserReport();
    void SubmitUserReport();
    void CancelUserReport(); // and forgets what was written
    void ClearForm();

    std::shared_ptr<UserReport> CurrentUserReport; // that is being written; or none
    Event<> UserReportSubmitting;

    void Awake() override;
    void OnEnable() override;
    void Start() override;
    void Update() override;
    void Describe(Fields& fields) override;
    static void Methods(MethodList& list);

private:
    void OnCreated(int number, const std::shared_ptr<UserReport>& report);
    void OnProgress(const std::shared_ptr<UserReport>& report, float progress);
    void OnSent(const std::shared_ptr<UserReport>& report, bool hasArrived);
    void OnChangeSummary(std::string summary);
    void Attach(UserReport& report) const;
    void SetThumbnail(const UserReport& report) const;
    bool IsSummaryLongEnough() const;
    Routine ShowError();
    void GiveUpWaiting();
    void ShowScreens();
    void HoldGame(bool holds);
    void OnClosedByPlayer(Ref<Views::IView>);

    Ref<InputField> SummaryInput, DescriptionInput;
    Ref<Dropdown> CategoryDropdown;
    std::vector<LocalizationKeyID> Categories; // what can be chosen there
    Ref<GameObject> DescriptionWarning;
    Ref<PicturePreview> ThumbnailViewer;
    Ref<Button> UserReportButton;
    Ref<GameObject> UserReportForm, SubmittingStartPopup, SubmittingPopup, ErrorPopup;
    Ref<Label> ProgressText;

    bool IsHotkeyEnabled = true;
    bool IsInSilentMode = false; // sends at once, without a form
    bool IsSelfReporting = false;
    bool SendEventsToAnalytics = false;
    int clicksToOpenSecret = 10;
    float summaryMinSigns = 5;
    float _longestWait = 30; // seconds of real time for the service

    int clickCountSecret = 0;
    double lastClickTime = -1; // long before the first one
    bool isCreatingUserReport = false;
    bool isSubmitting = false;
    bool isShowingError = false;
    int _number = 0; // of the report that was asked for last
    double _waitEnd = 0;
    Ref<Views::IView> _shade; // holds the game still while it is shown
};
} // namespace Game
