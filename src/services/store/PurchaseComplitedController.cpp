/*
 * Remembers that the player has bought something: a success reported by the store model sets the
 * flag in PurchaseComplitedModel. The model and its data are registered here too, as their code is
 * otherwise all in the header.
 */
#include "core/controllers/IController.h"
#include "core/Order.h"
#include "engine/object/Injected.h"
#include "services/store/PurchaseComplitedModel.h"
#include "services/store/PurchasersStoreModel.h"

namespace Game::Models
{
REGISTER_TYPE(PurchaseComplitedModel, Order::Model)
REGISTER_TYPE_AS("PurchaseComplitedModel.Data", PurchaseComplitedModel::Data)
} // namespace Game::Models

namespace Game::Controllers
{
class PurchaseComplitedController : public Core::Controllers::Controller
{
public:
    void Enable() override
    {
        Listen(_purchasersStoreModel->OnAnyPurchaseSuccess, &PurchaseComplitedController::OnAnyPurchaseSuccess);
    }

private:
    // Later purchases write true again, which leaves the value as it was.
    void OnAnyPurchaseSuccess() { _purchaseComplitedModel->SetAnyPurchaseComplited(true); }

    Injected<Models::PurchasersStoreModel> _purchasersStoreModel;
    Injected<Models::PurchaseComplitedModel> _purchaseComplitedModel;
};
REGISTER_TYPE(PurchaseComplitedController)
} // namespace Game::Controllers
