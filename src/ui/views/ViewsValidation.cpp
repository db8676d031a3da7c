/*
 * Walks the table of views, puts one check to each template it can find, and gathers the answers
 * into a text that is grouped by layer. Report does the walk for both checks; ReportSafeAreas and
 * ReportOpenAnimations each give it a lambda that judges a single view and returns a Line. The two
 * Validate functions pass the finished report to Present, which may show it and returns the
 * verdict. A single unsound line makes the whole report unsound.
 */
#include "ui/views/ViewsValidation.h"

#include "core/ids/LayerID.h"
#include "core/ids/ViewConfigID.h"
#include "core/ids/ViewID.h"
#include "core/kit/EditorTools.h"
#include "engine/Application.h"
#include "engine/text/Format.h"
#include "engine/ui/Canvas.h"
#include "ui/views/OpenAnimation.h"
#include "ui/views/ViewsMapper.h"
#include "ui/views/ViewTemplates.h"

namespace Game::Views
{
namespace
{
// The answer of a check for one view. The text has no line break at its end, since Report adds it.
struct Line
{
    bool isSound;
    std::string text;
};

// Texts are collected per layer first, because the table needn't be sorted by layer while the
// report is. Only the search for a template is inside the try block, so an exception from the
// check itself ends the whole report.
template <class Check>
ViewsReport Report(Check&& check)
{
    ViewsReport report;
    std::map<LayerID, std::string> layers;
    for (const ViewConfigData& config : ViewTable())
    {
        Ref<GameObject> view;
        try
        {
            view = FindViewTemplate(config);
        }
        catch (const std::exception& error)
        {
            // The line starts with two spaces instead of + or -, and isSound keeps its value.
            layers[config.LayerID] += std::string("  ") + error.what() + "\n"; // this isn't an error of the view
            continue;
        }
        const Line line = check(config, *view);
        // The check has already run here, so views after an unsound one still get their lines, and
        // a later sound view can't turn the verdict back.
        report.isSound = report.isSound && line.isSound;
        layers[config.LayerID] += line.text + "\n";
    }
    // The names of the layers set the order of the sections. A layer without views still gets its
    // heading, because the map's operator[] makes an empty text for it.
    for (const auto& [number, name] : NamesOf(LayerID::None))
        report.text += "=======" + std::string(name) + " Layer=======\n" + layers[static_cast<LayerID>(number)] + "\n";
    return report;
}

// The flags decide only whether the text is shown, not what is returned. With false and true, a
// sound report stays silent and an unsound one appears.
bool Present(const ViewsReport& report, bool showPopup, bool forceShowPopupOnError)
{
    if (showPopup || (!report.isSound && forceShowPopupOnError))
        CustomeEditorTools::EditorOutputUtil::PresentMessage(report.text);
    return report.isSound;
}

template <class T>
bool Has(const GameObject& object)
{
    return static_cast<bool>(object.GetComponentInChildren<T>(true));
}
} // namespace

ViewsReport ReportSafeAreas()
{
    // Looked up once for the whole walk. The lambda can hold it by reference because Report calls
    // the lambda before it returns.
    const auto layers = Application::Current().Scenes().FindObjectOfType<LayersProvider>();
    return Report(
        [&](const ViewConfigData& config, const GameObject& view) -> Line
        {
            const bool isOnLayer = config.LayerID != LayerID::None;
            // The test of isOnLayer must come first, so that the layers aren't asked for
            // LayerID::None.
            const bool hasLayer = isOnLayer && Has<SafeAreaFitter>((*layers)[config.LayerID]->GetGameObject());
            const std::string_view id = NameOf(config.ViewConfigID);
            const std::string name = ViewTemplateName(config);
            // The order of the cases matters: the view's own fitter counts first, then the lack of
            // a layer, then the layer's fitter. Only a view that is on a layer and finds no fitter
            // in either place is unsound.
            if (Has<SafeAreaFitter>(view))
                return {
                    true,
                    Text::Format(
                        hasLayer ? "++ {0} has Safe Area. Olso it contains safe area on Layer" : "+ {0} has Safe Area",
                        id)};
            if (!isOnLayer)
                return {true, Text::Format("+ {0} has no Layer", name)};
            if (hasLayer)
                return {true, Text::Format("+ {0} has Safe Area on {1}", name, NameOf(config.LayerID))};
            return {false, Text::Format("- {0} no safe area", name)};
        });
}

ViewsReport ReportOpenAnimations()
{
    return Report(
        [](const ViewConfigData& config, const GameObject& view) -> Line
        {
            constexpr const char* animation = "OpenAnimation";
            // Any other layer, LayerID::None included, must not have the animation. So a popup
            // without it is unsound, and so is a view outside these two layers that has it.
            const bool isExpected = config.LayerID == LayerID::Popup || config.LayerID == LayerID::Window;
            const std::string_view id = NameOf(config.ViewConfigID), layer = NameOf(config.LayerID);
            if (Has<OpenAnimation>(view))
                return isExpected
                           ? Line{true, Text::Format("+ {0} has {1} component", id, animation)}
                           : Line{
                                 false,
                                 Text::Format("- {0} not expected {1} component for layer {2}", id, animation, layer)};
            const std::string name = ViewTemplateName(config);
            return isExpected ? Line{false, Text::Format("- {0} missing {1} component", name, animation)}
                              : Line{true, Text::Format("+ {0} {1} no need {2} component", name, layer, animation)};
        });
}

bool ValidateViewsSafeArea(bool showPopup, bool forceShowPopupOnError)
{
    return Present(ReportSafeAreas(), showPopup, forceShowPopupOnError);
}

bool ValidateUIOpenAnimations(bool showPopup, bool forceShowPopupOnError)
{
    return Present(ReportOpenAnimations(), showPopup, forceShowPopupOnError);
}
} // namespace Game::Views
