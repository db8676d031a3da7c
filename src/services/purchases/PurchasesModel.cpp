/*
 * Looks up the purchaser for an id, lets it work and passes on its result. An answer goes first to
 * the caller's callback, then to the listeners, and after a success the game is saved. Purchasers
 * at work stand in _busy, from which _isPurchasing is derived once an answer has been dealt with.
 * Exceptions are caught and logged at each stage, so that one failing part doesn't keep the later
 * ones from running.
 */
#include "services/purchases/PurchasesModel.h"

#include "core/ids/PurchaseID.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/log/Log.h"
#include "persistence/StorageModel.h"

namespace Game::Providers
{
REGISTER_TYPE(PurchasersProvider, Order::Model)

Ref<Purchases::PurchaserBase> PurchasersProvider::Find(PurchaseID id) const
{
    return _data.Contains(id) ? _data[id] : Ref<Purchases::PurchaserBase>();
}

void PurchasersProvider::Set(PurchaseID id, Ref<Purchases::PurchaserBase> purchaser)
{
    if (!_data.Contains(id))
        _data.values.resize(static_cast<std::size_t>(id));
    _data[id] = std::move(purchaser);
}

void PurchasersProvider::Awake()
{
    for (int i = 0; i < GetTransform().ChildCount(); ++i)
    {
        const Ref<Transform> child = GetTransform().Child(i);
        // A wrong name is logged and skipped, so the other purchases still work.
        if (PurchaseID id{}; ParseEnum(child->Name(), id))
            Set(id, child->GetComponent<Purchases::PurchaserBase>());
        else
            Log::Error("There is no purchase named " + child->Name());
    }
}
} // namespace Game::Providers

namespace Game::Models
{
using Purchases::PurchaseCallback;

REGISTER_TYPE(PurchasesModel, Order::Model)

namespace
{
std::string About(PurchaseID id, const char* what)
{
    return "Purchase of " + std::string(NameOf(id)) + what;
}
} // namespace

void PurchasesModel::Purchase(PurchaseID id, PurchaseCallback callback)
{
    const auto purchaser = _purchasersProvider->Find(id);
    // The list holds purchasers and not ids, so two ids that share a purchaser would block each
    // other, too.
    if (purchaser && std::ranges::find(_busy, purchaser) != _busy.end())
    {
        Log::Warning(About(id, " refused: the last one is still under way"));
        // Answers directly instead of through the function below, which would take the purchaser
        // out of _busy although its earlier purchase is still running.
        Answer(id, callback, PurchaseResult::Failure);
        return;
    }
    _isPurchasing = true;
    // std::function copies what it holds, so the flag is shared: whichever copy is called first
    // closes it for all, and later answers are ignored. An answer that comes after this model is
    // gone does nothing.
    const auto answer = [self = Ref(this), id, purchaser, callback = std::move(callback),
                         isOpen = std::make_shared<bool>(true)](PurchaseResult result)
    {
        if (!self || !std::exchange(*isOpen, false))
            return;
        // Removed before the callback runs, so that the callback may start the same purchase
        // again.
        std::erase(self->_busy, purchaser);
        self->Answer(id, callback, result);
        self->EndPurchasing();
    };
    if (!purchaser)
    {
        Log::Error(About(id, " failed: there is no purchaser"));
        answer(PurchaseResult::Failure);
        return;
    }
    // Has to come before the call: a purchaser that answers at once, as those for coins do, would
    // otherwise be added after its answer and stay busy.
    _busy.push_back(purchaser);
    try
    {
        purchaser->Purchase(answer);
    }
    catch (...)
    {
        Log::Exception(About(id, " failed: "));
        // Has no effect if the purchaser had already answered before it threw.
        answer(PurchaseResult::Failure);
    }
}

bool PurchasesModel::IsCanPurchase(PurchaseID id) const
{
    const auto purchaser = _purchasersProvider->Find(id);
    return purchaser && purchaser->IsCanPurchase();
}

void PurchasesModel::FinalizePurchase(PurchaseID id, PurchaseResult result)
{
    Raise(id, result);
    EndPurchasing();
}

void PurchasesModel::EndPurchasing()
{
    // A purchaser destroyed during its purchase leaves an empty reference, which would keep
    // _isPurchasing true.
    std::erase_if(_busy, [](const auto& purchaser) { return !purchaser; });
    // Not simply false: other purchases may be running, or the callback may have started one.
    _isPurchasing = !_busy.empty();
}

void PurchasesModel::Answer(PurchaseID id, const PurchaseCallback& callback, PurchaseResult result)
{
    // Caught here so that the events, and the saving after a success, still follow.
    try
    {
        if (callback)
            callback(result);
    }
    catch (...)
    {
        Log::Exception(About(id, ", in the caller's answer: "));
    }
    Raise(id, result);
}

void PurchasesModel::Raise(PurchaseID id, PurchaseResult result)
{
    const bool isSuccess = result == PurchaseResult::Successfully;
    try
    {
        (isSuccess ? OnPurchaseSuccessfully : OnPurchaseUnsuccessfully)(id);
    }
    catch (...)
    {
        Log::Exception(About(id, ", in a listener: "));
    }
    if (!isSuccess || id == PurchaseID::CoinOne) // a coin that was found is saved with what has dropped it
        return;
    try
    {
        // Saves the payment together with the goods.
        Core::Model<Core::Storage::StorageModel>()->SaveChanged();
    }
    catch (...)
    {
        Log::Exception(About(id, " could not be saved yet: "));
    }
}
} // namespace Game::Models
