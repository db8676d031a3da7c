/*
 * Plays the part of the advert, purchase, analytics, notification and report services inside the
 * game. Requests are noted in the log and in a list, and where a service reports back, a
 * StandInAnswer says whether it succeeds, after how many seconds and how many times. Answer either
 * calls back at once or queues the call, and BeforeFrame runs the queued ones that are due.
 * Unfinished purchases and the user id go through SecureStorage, so they outlast a run. Many
 * answers capture the object that was asked, so it must live until they have come.
 */
#include "engine/device/ServiceStandIns.h"

#include "engine/device/Device.h"
#include "engine/device/SecureStorage.h"
#include "engine/files/Files.h"
#include "engine/files/Zip.h"
#include "engine/log/Log.h"

#include <random>
#include <sstream>

namespace
{
void Note(std::string request)
{
    ServiceStandIns::Current().Note(std::move(request));
}

void Answer(const StandInAnswer& answer, std::function<void()> call)
{
    ServiceStandIns::Current().Answer(answer, std::move(call));
}

// Without a card to ask the player, the given answer counts.
void AskPlayer(StandInCard card, bool answer)
{
    if (const auto& showCard = ServiceStandIns::Current().showCard)
        showCard(std::move(card));
    else
        card.answer(answer);
}

// A new id each time, even if all saves were deleted. It doesn't come from the game's own random numbers, whose draws a
// test may count.
std::string NewId()
{
    std::random_device chance;
    std::string id;
    for (int i = 0; i < 4; ++i)
        id += Text::ToString(chance(), "x8");
    return id;
}

ServiceError ErrorOf(const StandInAnswer& answer)
{
    return answer.succeeds ? ServiceError() : ServiceError{"NoFill", "The stand-in was told to fail"};
}
} // namespace

void ServiceStandIns::Note(std::string request)
{
    Log::Info(request);
    requests.push_back(std::move(request));
}

void ServiceStandIns::Answer(const StandInAnswer& answer, std::function<void()> call)
{
    // 0 times means that no answer ever comes, 2 that it comes twice. Negative seconds call back
    // inside the request itself; 0 seconds still waits for BeforeFrame.
    for (int i = 0; i < answer.times; ++i)
        if (answer.seconds < 0)
            call();
        else
            _waiting.push_back({Time::UnscaledNow() + answer.seconds, call});
}

void ServiceStandIns::BeforeFrame()
{
    if (_waiting.empty())
        return;
    // Moves the due calls to the back and keeps both groups in the order they were added. At time
    // 2, calls for 3, 2 and 1 leave the first waiting and run the other two as 2, 1. The small
    // margin makes up for rounding in the sum of times.
    const auto firstDue = std::stable_partition(
        _waiting.begin(), _waiting.end(),
        [](const Waiting& waiting) { return waiting.time > Time::UnscaledNow() + 1e-6; });
    // Listeners may ask for more when they get an answer.
    const std::vector<Waiting> due(std::make_move_iterator(firstDue), std::make_move_iterator(_waiting.end()));
    // Removed before any call, since a listener that asks again adds to _waiting, which may make
    // firstDue invalid. What it adds waits for the next BeforeFrame, even with 0 seconds.
    _waiting.erase(firstDue, _waiting.end());
    for (const Waiting& waiting : due)
        try
        {
            waiting.call();
        }
        catch (...)
        {
            Log::Exception("A listener to the answer of a service failed: ");
        }
}

// Adverts

void AdvertStandIn::Initialize(const std::string&, bool isTesting)
{
    Note(_name + ": initialize" + (isTesting ? " for testing" : ""));
    // The error is settled when asked, so changing initialize later doesn't alter an answer that
    // is on its way.
    Answer(initialize, [this, error = ErrorOf(initialize)] { OnInitialized(error); });
}

void AdvertStandIn::Load(AdvertKind kind, const std::string& unitId)
{
    Note(_name + ": load " + std::string(NameOf(kind)) + " " + unitId);
    Answer(
        load,
        [this, kind, unitId, error = ErrorOf(load)]
        {
            // Ready only once the answer comes, and before OnLoaded, so that a listener may show
            // the advert at once.
            if (!error)
                _ready.emplace(kind, unitId);
            OnLoaded(kind, unitId, error);
        });
}

bool AdvertStandIn::IsReady(AdvertKind kind, const std::string& unitId) const
{
    return _ready.contains({kind, unitId});
}

void AdvertStandIn::Show(AdvertKind kind, const std::string& unitId, AdvertListener listener)
{
    Note(_name + ": show " + std::string(NameOf(kind)) + " " + unitId);
    // Used up as soon as it's asked for, even if showing then fails: a second Show without a Load
    // between them gets NotReady.
    const bool wasReady = _ready.erase({kind, unitId}) > 0;
    const ServiceError error = wasReady ? ErrorOf(show) : ServiceError{"NotReady", "No advert is loaded"};
    Answer(
        show,
        [kind, listener, error, isSeen = isSeenToItsEnd]
        {
            if (error)
                return listener(AdvertStage::Failed, error);
            const auto end = [kind, listener](bool isSeen)
            {
                // The reward comes first, and only for a rewarded advert seen to its end; a banner
                // or one closed early ends without it.
                if (kind == AdvertKind::Rewarded && isSeen)
                    listener(AdvertStage::RewardEarned, {});
                listener(isSeen ? AdvertStage::Seen : AdvertStage::ClosedEarly, {});
            };
            // The player didn't ask for an interstitial, so it never interrupts the game.
            if (kind == AdvertKind::Interstitial)
                return end(isSeen);
            AskPlayer({.answer = end}, isSeen);
        });
}

void AdvertStandIn::Drop(AdvertKind kind, const std::string& unitId)
{
    _ready.erase({kind, unitId});
}

// Store

void StoreStandIn::Initialize(std::span<const Offer> offers)
{
    Note("Store: initialize with " + std::to_string(offers.size()) + " products");
    // The offers are copied, since a span doesn't keep the caller's list alive until the answer.
    Answer(
        initialize,
        [this, succeeds = initialize.succeeds, list = std::vector(offers.begin(), offers.end())]
        {
            if (!succeeds)
                return OnInitialized("PurchasingUnavailable");
            for (const Offer& offer : list)
            {
                StoreProduct simple{.title = offer.id, .priceText = "$0.00", .currency = "USD"};
                // emplace leaves a product that is already there as it is, so a title or price set
                // beforehand stays; only id and type are overwritten.
                StoreProduct& product = products.emplace(offer.id, std::move(simple)).first->second;
                product.id = offer.id;
                product.type = offer.type;
                _offered.insert(offer.id);
            }
            OnInitialized("");
            // Needs _offered filled, because Find looks there. Purchases that an earlier run paid
            // for but didn't confirm come again, after the success is known.
            ReadUnfinished();
            // Goes over a copy, since a listener may confirm, which erases from unfinished.
            for (const StoreProduct& product : std::vector(unfinished))
                OnPurchased(product);
        });
}

const StoreProduct* StoreStandIn::Find(const std::string& id) const
{
    // A product in products that wasn't offered counts as unknown. An offered one has been put
    // into products first, so at finds it.
    return _offered.contains(id) ? &products.at(id) : nullptr;
}

void StoreStandIn::Buy(const std::string& id)
{
    Note("Store: buy " + id);
    const auto fail = [this, id](const char* reason)
    {
        const StoreProduct* const known = Find(id);
        OnPurchaseFailed(known ? *known : StoreProduct{.id = id}, reason);
    };
    if (!purchase.succeeds || !_offered.contains(id))
        return Answer(purchase, [=, this] { fail(Find(id) ? "UserCancelled" : "ProductUnavailable"); });

    // `times` = 2 means that one purchase is delivered twice.
    StandInAnswer once = purchase;
    // At 2, this asks and pays once and sell delivers that payment twice; at 0, it stays 0 and
    // neither a card nor an answer comes.
    once.times = std::min(purchase.times, 1);
    const auto sell = [this, id, fail, times = purchase.times](bool isBought)
    {
        if (!isBought)
            return fail("UserCancelled");
        StoreProduct& product = products.at(id);
        try
        {
            // Saved as unfinished before the game hears of it, so a purchase cut off before
            // Confirm comes back at the next Initialize. If saving fails, nothing is sold.
            Pay(product);
        }
        catch (const FileError& error)
        {
            return fail(error.what());
        }
        for (int i = 0; i < times; ++i)
            OnPurchased(StoreProduct(product));
    };
    Answer(once, [=, this] { AskPlayer({.product = products.at(id), .answer = sell}, true); });
}

// Delivers without a request, card or delay. An id that isn't in products throws, and so does a
// failed save.
void StoreStandIn::Deliver(const std::string& id)
{
    StoreProduct& product = products.at(id);
    Pay(product);
    OnPurchased(StoreProduct(product));
}

void StoreStandIn::Pay(StoreProduct& product)
{
    product.transactionId = NewId();
    unfinished.push_back(product);
    try
    {
        WriteUnfinished();
    }
    catch (...)
    {
        // Takes the purchase back out, so that unfinished agrees with what is stored.
        unfinished.pop_back();
        throw;
    }
}

void StoreStandIn::Confirm(const std::string& transactionId)
{
    Note("Store: confirm");
    std::erase_if(unfinished, [&](const StoreProduct& product) { return product.transactionId == transactionId; });
    WriteUnfinished();
}

namespace
{
constexpr const char* unfinishedKey = "unfinished-purchases"; // a line each: transaction, space, product
}

void StoreStandIn::ReadUnfinished()
{
    unfinished.clear();
    std::istringstream lines(SecureStorage::Current().Get(unfinishedKey));
    // The transaction ends at the first space and the rest of the line is the product, so "a1 big
    // chest" gives "a1" and "big chest". An empty secret gives no purchases.
    for (std::string transaction, id; lines >> transaction && std::getline(lines >> std::ws, id);)
    {
        const StoreProduct* const product = Find(id);
        // A product that is no longer offered still comes back, with nothing but its id.
        unfinished.push_back(product ? *product : StoreProduct{.id = id});
        unfinished.back().transactionId = transaction;
    }
}

void StoreStandIn::WriteUnfinished() const
{
    std::string lines;
    for (const StoreProduct& product : unfinished)
        lines += product.transactionId + " " + product.id + "\n";
    SecureStorage::Current().Set(unfinishedKey, lines);
}

// Analytics

namespace
{
std::string TextOf(const AnalyticsValue& value)
{
    return std::visit([](const auto& held) { return Text::ToString(held); }, value);
}

// Writes one line such as "Analytics B: LevelUp level=3 coins=50" and hands the event back, so Add
// can store it. Missing and empty parameters look alike in the log but stay different in the
// event.
AnalyticsEvent NoteEvent(const char* service, AnalyticsEvent event)
{
    std::string line = std::string(service) + ": " + event.kind;
    if (!event.name.empty())
        line += " " + event.name;
    if (event.parameters)
        for (const auto& [name, value] : *event.parameters)
            line += " " + name + "=" + TextOf(value);
    Note(std::move(line));
    return event;
}
} // namespace

std::string AnalyticsEvent::operator[](std::string_view parameter) const
{
    if (parameters)
        for (const auto& [name, value] : *parameters)
            if (name == parameter)
                return TextOf(value);
    return {};
}

std::string AnalyticsAStandIn::UserId()
{
    SecureStorage& storage = SecureStorage::Current();
    std::string id = storage.Get("user-id");
    // Made on the first call and stored, so later runs find the same id.
    if (id.empty())
    {
        id = NewId();
        storage.Set("user-id", id);
    }
    return id;
}

void AnalyticsAStandIn::Add(AnalyticsEvent event)
{
    events.push_back(NoteEvent("Analytics A", std::move(event)));
}

void AnalyticsAStandIn::Custom(const std::string& name, const std::optional<AnalyticsParameters>& parameters)
{
    Add({"Custom", name, parameters});
}

void AnalyticsAStandIn::FirstInteraction(
    const std::string& action, const std::optional<AnalyticsParameters>& parameters)
{
    Add({"FirstInteraction", action, parameters});
}

void AnalyticsAStandIn::TutorialStart()
{
    Add({"TutorialStart"});
}

void AnalyticsAStandIn::TutorialStep(int step)
{
    Add({"TutorialStep", "", {{{"step", step}}}});
}

void AnalyticsAStandIn::TutorialComplete()
{
    Add({"TutorialComplete"});
}

void AnalyticsBStandIn::Add(AnalyticsEvent event)
{
    events.push_back(NoteEvent("Analytics B", std::move(event)));
}

void AnalyticsBStandIn::Start(const std::string&)
{
    Add({"Start"}); // the key stays out of the log
}

void AnalyticsBStandIn::SetLogLevel(int level)
{
    Add({"SetLogLevel", "", {{{"level", level}}}});
}

void AnalyticsBStandIn::Custom(const std::string& name, const AnalyticsParameters& parameters)
{
    Add({"Custom", name, parameters});
}

void AnalyticsBStandIn::Tutorial(int step)
{
    Add({"Tutorial", "", {{{"step", step}}}});
}

void AnalyticsBStandIn::LevelUp(int level, const std::map<std::string, std::int64_t>& balances)
{
    AnalyticsParameters parameters{{"level", level}};
    parameters.insert(parameters.end(), balances.begin(), balances.end());
    Add({"LevelUp", "", std::move(parameters)});
}

void AnalyticsBStandIn::VirtualPayment(
    const std::string& purchaseId, const std::string& itemType, int amount, int price, const std::string& currency)
{
    Add(
        {"VirtualPayment",
         purchaseId,
         {{{"itemType", itemType}, {"amount", amount}, {"price", price}, {"currency", currency}}}});
}

void AnalyticsBStandIn::CurrencyAccrual(
    const std::string& currency, int amount, const std::string& source, bool isBought)
{
    Add(
        {"CurrencyAccrual",
         currency,
         {{{"amount", amount}, {"source", source}, {"type", isBought ? "bought" : "earned"}}}});
}

void AnalyticsBStandIn::RealPayment(
    const std::string& orderId, double price, const std::string& productId, const std::string& currency)
{
    Add({"RealPayment", productId, {{{"orderId", orderId}, {"price", price}, {"currency", currency}}}});
}

// Notifications

void NotificationStandIn::RegisterChannel(
    const std::string& id, const std::string& name, const std::string&, int importance)
{
    Note("Notifications: register " + id + " of importance " + std::to_string(importance));
    channels[id] = name;
}

void NotificationStandIn::Send(const LocalNotification& notification)
{
    Note(
        "Notifications: at " + notification.time.ToString("dd.MM.yy HH:mm") + " " + std::to_string(notification.id) +
        " \"" + notification.title + "\"");
    // Stays listed here, even past its time, until Cancel or another with its id.
    scheduled[notification.id] = notification;
}

void NotificationStandIn::Cancel(int id)
{
    Note("Notifications: cancel " + std::to_string(id));
    scheduled.erase(id);
}

// User reports

void UserReportStandIn::TakeScreenshot(int maxWidth, int maxHeight)
{
    _screenshots.push_back(Device::Current().TakeScreenshot(maxWidth, maxHeight));
}

void UserReportStandIn::Create(int number)
{
    Note("User reports: create");
    Answer(
        create,
        [this, number, succeeds = create.succeeds]
        {
            if (!succeeds)
                return OnCreated(number, nullptr);
            const Device& device = Device::Current();
            auto report = Share<UserReport>();
            report->projectId = "stand-in";
            report->deviceData = {{"Platform", std::string(NameOf(device.platform))}, {"Version", device.appVersion}};
            // Read when the answer comes, so pictures taken while waiting are included.
            report->screenshots = _screenshots;
            OnCreated(number, report);
        });
}

void UserReportStandIn::Send(std::shared_ptr<UserReport> report)
{
    Note("User reports: send \"" + report->summary + "\"");
    StandInAnswer halfway = send;
    // With 4 seconds, half the progress comes at 2. Negative seconds stay negative, so both
    // answers come at once, in this order.
    halfway.seconds /= 2;
    Answer(halfway, [this, report] { OnProgress(report, 0.5f); });
    Answer(
        send,
        [this, report, succeeds = send.succeeds]
        {
            bool isPacked = succeeds;
            // Without a folder nothing is written and the report still counts as sent. A failed
            // Pack turns the answer into a failure.
            if (succeeds && !folder.empty())
                try
                {
                    Pack(*report);
                }
                catch (const std::exception& error)
                {
                    Log::Error(error.what());
                    isPacked = false;
                }
            if (isPacked)
                sent.push_back(report);
            // Reaches 1 even after a failure; only OnSent tells how it ended.
            OnProgress(report, 1);
            OnSent(report, isPacked);
        });
}

void UserReportStandIn::Pack(const UserReport& report) const
{
    std::string text = "Summary: " + report.summary + "\n";
    for (const auto* const list : {&report.dimensions, &report.fields})
        for (const auto& [name, value] : *list)
            text += name + ": " + value + "\n";

    const TemporaryFolder parts("report");
    std::vector<std::filesystem::path> files;
    const auto add = [&](const std::string& name, const std::string& content)
    {
        files.push_back(parts.Path() / name);
        Files::WriteNew(files.back(), content);
    };
    add("report.txt", text);
    for (const UserReport::Attachment& attachment : report.attachments)
        add(attachment.fileName, attachment.content);
    // Numbers follow the place in the list: if the second of three is empty, screenshot-1.png and
    // screenshot-3.png remain.
    for (std::size_t i = 0; i < report.screenshots.size(); ++i)
        if (!report.screenshots[i].empty())
            add("screenshot-" + std::to_string(i + 1) + ".png", report.screenshots[i]);
    const std::string name = "report-" + Device::Current().LocalNow().ToString("yyyy-MM-dd-HHmmss") + ".zip";
    Files::MakeFolder(folder);
    WriteZip(folder / name, files);
    Log::Info("The report is in " + (folder / name).string());
    // Caught here, as otherwise Send would take a folder that doesn't open for a report that
    // wasn't sent.
    try
    {
        Device::Current().OpenLink(
            "file://" + Text::EscapeForLink(std::filesystem::absolute(folder).lexically_normal().string(), "/"));
    }
    catch (const std::exception& error)
    {
        Log::Warning(error.what()); // the report is there all the same
    }
}
