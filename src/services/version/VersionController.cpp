#include "core/controllers/IController.h"
#include "core/ids/ViewConfigID.h"
#include "core/update/CoroutineModel.h"
#include "engine/device/Device.h"
#include "engine/net/HttpClient.h"
#include "engine/object/Injected.h"
#include "services/version/VersionModel.h"
#include "ui/views/ViewsSystem.h"

namespace Game::Controllers
{
using Models::VersionModel;

// Checks at the start whether this version may still be played, and blocks the game if not.
class VersionController : public Core::Controllers::Controller
{
public:
    void Enable() override { _check = _coroutineModel->InitCoroutine(Check()); }
    void Disable() override { _coroutineModel->BreakeCoroutine(std::exchange(_check, none)); }

private:
    Routine Check()
    {
        const Device& device = Device::Current();
        if (device.isEditor || device.isDevelopmentBuild || _versionModel->PathVerions().empty())
            co_return;
        const float seconds = _versionModel->RequestSeconds();
        const auto request = HttpClient::Current().Get(
            _versionModel->PathVerions(), {.connectSeconds = seconds, .seconds = seconds, .bytes = 64 * 1024});
        co_await Until(request);
        if (IsList(*request))
            _versionModel->SetIsLegal(VersionModel::IsListed(request->Reply().body));
        if (!_versionModel->IsLegal() && _versionModel->VersionLast() == device.appVersion)
            _viewsSystem->Show(ViewConfigID::VersionControl);
    }

    // Tells a list from a web page: the login of a public network answers any request with its own page.
    static bool IsList(const HttpRequest& request)
    {
        const std::string& body = request.Reply().body;
        const auto start = body.find_first_not_of(" \t\r\n\xef\xbb\xbf");
        return request.IsSuccess() && (start == body.npos || body[start] != '<');
    }

    static constexpr int none = -1;
    int _check = none;
    Injected<VersionModel> _versionModel;
    Injected<Models::CoroutineModel> _coroutineModel;
    Injected<Views::ViewsSystem> _viewsSystem;
};
REGISTER_TYPE(VersionController)
} // namespace Game::Controllers
