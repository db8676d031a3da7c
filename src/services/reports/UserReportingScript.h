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

// A coarse preview of a picture that was taken while the game runs.
class PicturePreview;

// A form for reporting problems, with pictures and a copy of the player's saves. It is opened by many quick taps on a
// hidden button, or by Shift, Alt and B. The game stands still while it is open.
class UserReportingScript : public Component
{
public:
    NAMED_ENUM_IN_CLASS(UserReportingState, Idle, CreatingUserReport, ShowingForm, SubmittingForm)

    static constexpr const char* SAVE_ARCHIVE = "SaveArchive"; // a temporary folder, in which they are packed
    static constexpr const char* SAVES_ZIP = "saves.zip";

    UserReportingState State() const;
    bool IsSubmitting() const { return isSubmitting; }

    void OnSecretButton();
    void CreateUserReport();
    void SubmitUserReport();
    void CancelUserReport(); // also clears the form
    void ClearForm();

    std::shared_ptr<UserReport> CurrentUserReport; // the report being written, or none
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
    std::vector<LocalizationKeyID> Categories; // the choices of CategoryDropdown
    Ref<GameObject> DescriptionWarning;
    Ref<PicturePreview> ThumbnailViewer;
    Ref<Button> UserReportButton;
    Ref<GameObject> UserReportForm, SubmittingStartPopup, SubmittingPopup, ErrorPopup;
    Ref<Label> ProgressText;

    bool IsHotkeyEnabled = true;
    bool IsInSilentMode = false; // sends each report at once, without the form
    bool IsSelfReporting = false;
    bool SendEventsToAnalytics = false;
    int clicksToOpenSecret = 10;
    float summaryMinSigns = 5;
    float _longestWait = 30; // seconds of real time for the service

    int clickCountSecret = 0;
    double lastClickTime = -1; // long before any click
    bool isCreatingUserReport = false;
    bool isSubmitting = false;
    bool isShowingError = false;
    int _number = 0; // of the latest report
    double _waitEnd = 0;
    Ref<Views::IView> _shade; // stops the game while it is shown
};
} // namespace Game
