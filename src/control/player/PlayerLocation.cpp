/*
 * Answers where the player is, for callers of the model's GetLocation. The model has no answer of
 * its own: it asks through a hook that the controller fills while enabled, and gives Unknown and
 * an error in the log when nobody answers. The controller goes by the active scene, and on the
 * main island by the name of the first streaming sector that its member reports, from which it
 * reads the area's number.
 */
#include "control/player/PlayerLocation.h"

#include "control/scenes/PlayerScenesModel.h"
#include "core/controllers/IController.h"
#include "core/ids/EnvironmentSceneID.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "engine/object/Injected.h"
#include "engine/scene/Streaming.h"

#include <charconv>

namespace Game
{
using Models::LocationData;

namespace Models
{
REGISTER_TYPE(PlayerLocationModel, Order::Model)

LocationData PlayerLocationModel::GetLocation() const
{
    if (const auto location = OnGetLocationData())
        return *location;
    Log::Error("Can`t get location data. Controller not active");
    return {};
}

void PlayerLocationModel::Test_GetLocation() const
{
    Log::Info("Location id: " + std::string(NameOf(GetLocation().locationId)));
}
} // namespace Models

namespace Controllers
{
class PlayerLocationController : public Core::Controllers::Controller
{
public:
    void Enable() override { Listen(_model->OnGetLocationData, &PlayerLocationController::GetLocationData); }

private:
    static constexpr std::string_view chunkIndexPrefixWord = "Area";

    LocationData GetLocationData()
    {
        switch (_playerScenesModel->ActiveEnvironmentSceneID())
        {
        case EnvironmentSceneID::MainIsland:
            // No sector is asked for while the scene still loads.
            return {_playerScenesModel->SceneLoading() ? LocationId::Unknown : AreaOfMainIsland()};
        case EnvironmentSceneID::Waterfall:
            return {LocationId::Waterfall};
        case EnvironmentSceneID::Church:
            return {LocationId::Church};
        default:
            return {};
        }
    }
    LocationId AreaOfMainIsland()
    {
        _streamingMember->SetEnabled(false); // it looks for its sectors when it is enabled
        _streamingMember->SetEnabled(true);
        if (_streamingMember->Sectors().empty())
            return LocationId::Unknown;
        // If several sectors are listed, the first decides.
        const std::string& sector = _streamingMember->Sectors().front()->Name();
        const std::optional<int> number = NumberOf(sector);
        if (!number)
            Log::Error("The sector \"" + sector + "\" doesn't tell which area it is");
        const auto id = static_cast<LocationId>(number.value_or(0));
        // Numbers are cast straight to the enumeration: 5 gives MainIsland_05_Old_Castle, while 15
        // has no name there and becomes Unknown, as does a missing number through 0. The sectors'
        // numbers and the enumerators must therefore stay in step.
        return NameOf(id).empty() ? LocationId::Unknown : id;
    }
    // "Island_Area_5_Castle": 5. Without the word the name begins with the number.
    static std::optional<int> NumberOf(std::string_view name)
    {
        std::vector<std::string_view> parts;
        for (std::size_t start = 0, end = 0; end != name.npos; start = end + 1)
        {
            // For the last part, end is npos, which makes substr take the rest of the name and
            // also ends the loop.
            end = name.find('_', start);
            parts.push_back(name.substr(start, end - start));
        }
        const auto word = std::ranges::find(parts, chunkIndexPrefixWord);
        const auto place = word == parts.end() ? parts.begin() : word + 1;
        int number = 0;
        // The word came last, with no number after it.
        if (place == parts.end())
            return {};
        const char* const last = place->data() + place->size();
        const auto [end, error] = std::from_chars(place->data(), last, number);
        // The whole part must be a number: "5b" stops before its end and gives none.
        return error == std::errc() && end == last ? std::optional(number) : std::nullopt;
    }

    Injected<StreamingMember> _streamingMember;
    Injected<Models::PlayerLocationModel> _model;
    Injected<Models::PlayerScenesModel> _playerScenesModel;
};
REGISTER_TYPE(PlayerLocationController)
} // namespace Controllers
} // namespace Game
