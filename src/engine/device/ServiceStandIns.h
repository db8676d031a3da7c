#pragma once

#include "engine/Application.h"
#include "engine/device/Adverts.h"
#include "engine/device/Analytics.h"
#include "engine/device/Notifications.h"
#include "engine/device/Store.h"
#include "engine/device/UserReports.h"

#include <set>

// How a stand-in answers requests: by default it succeeds, once, in the next frame.
struct StandInAnswer
{
    static constexpr float WithinTheCall = -1;

    bool succeeds = true;
    int times = 1;     // 0: never
    float seconds = 0; // of real time, until the answer comes
};

class AdvertStandIn : public AdvertNetwork
{
public:
    explicit AdvertStandIn(std::string name) : _name(std::move(name)) {}
    StandInAnswer initialize;
    StandInAnswer load;
    StandInAnswer show;
    bool isSeenToItsEnd = true; // else the player closes it early and earns nothing; unused if the player is asked

    void Initialize(const std::string& applicationKey, bool isTesting) override;
    void Load(AdvertKind kind, const std::string& unitId) override;
    bool IsReady(AdvertKind kind, const std::string& unitId) const override;
    void Show(AdvertKind kind, const std::string& unitId, AdvertListener listener) override;
    void Drop(AdvertKind kind, const std::string& unitId) override;

private:
    std::string _name;
    std::set<std::pair<AdvertKind, std::string>> _ready;
};

// Takes no money. Purchases that aren't confirmed yet are kept between runs, as with a real store.
class StoreStandIn : public Store
{
public:
    StandInAnswer initialize;
    StandInAnswer purchase;                       // twice: the same transaction comes again
    std::map<std::string, StoreProduct> products; // titles and prices; offers without an entry get simple ones
    std::vector<StoreProduct> unfinished;         // purchases not confirmed yet; they come again at the next start

    void Initialize(std::span<const Offer> offers) override;
    const StoreProduct* Find(const std::string& id) const override;
    void Buy(const std::string& id) override;
    void Confirm(const std::string& transactionId) override;
    void Deliver(const std::string& id); // delivers a purchase that nobody asked for

private:
    void Pay(StoreProduct& product);
    void ReadUnfinished();
    void WriteUnfinished() const;

    std::set<std::string> _offered;
};

// A card that a stand-in puts on the screen where the real service would open its own window.
struct StandInCard
{
    std::optional<StoreProduct> product; // the product to be bought; none: an advert
    std::function<void(bool)> answer;    // whether it was bought, or seen to its end; only the first answer counts
};

// An event that an analytics service received. Kind is the method that reported it; its other arguments are parameters.
struct AnalyticsEvent
{
    std::string kind;
    std::string name;
    std::optional<AnalyticsParameters> parameters;

    // The value of this parameter as text; empty if there is none.
    std::string operator[](std::string_view parameter) const;
};

class AnalyticsAStandIn : public AnalyticsA
{
public:
    std::vector<AnalyticsEvent> events;

    std::string UserId() override;
    void Custom(const std::string& name, const std::optional<AnalyticsParameters>& parameters) override;
    void FirstInteraction(const std::string& action, const std::optional<AnalyticsParameters>& parameters) override;
    void TutorialStart() override;
    void TutorialStep(int step) override;
    void TutorialComplete() override;

private:
    void Add(AnalyticsEvent event);
};

class AnalyticsBStandIn : public AnalyticsB
{
public:
    std::vector<AnalyticsEvent> events;

    void Start(const std::string& applicationKey) override;
    void SetLogLevel(int level) override;
    void Custom(const std::string& name, const AnalyticsParameters& parameters) override;
    void Tutorial(int step) override;
    void LevelUp(int level, const std::map<std::string, std::int64_t>& balances) override;
    void VirtualPayment(
        const std::string& purchaseId, const std::string& itemType, int amount, int price,
        const std::string& currency) override;
    void CurrencyAccrual(const std::string& currency, int amount, const std::string& source, bool isBought) override;
    void RealPayment(
        const std::string& orderId, double price, const std::string& productId, const std::string& currency) override;

private:
    void Add(AnalyticsEvent event);
};

class NotificationStandIn : public Notifications
{
public:
    std::map<std::string, std::string> channels; // names by id
    std::map<int, LocalNotification> scheduled;
    std::optional<int> launchId;

    void RegisterChannel(
        const std::string& id, const std::string& name, const std::string& description, int importance) override;
    void Send(const LocalNotification& notification) override;
    void Cancel(int id) override;
    std::optional<int> LaunchId() const override { return launchId; }
};

class UserReportStandIn : public UserReports
{
public:
    StandInAnswer create;
    StandInAnswer send{.seconds = 1};
    std::vector<std::shared_ptr<UserReport>> sent;
    // The folder for reports, as zips that the player can pass on. Without it they are only kept in `sent`.
    std::filesystem::path folder;

    void Configure(bool, bool) override {}
    void ClearScreenshots() override { _screenshots.clear(); }
    void TakeScreenshot(int maxWidth, int maxHeight) override;
    void Create(int number) override;
    void Send(std::shared_ptr<UserReport> report) override;

private:
    void Pack(const UserReport& report) const;
    std::vector<std::string> _screenshots;
};

// Plays the outside services within the program. Tests set how each one answers and read the requests it got;
// everything is also written to the log.
class ServiceStandIns : public System
{
public:
    static constexpr int Order = -80;
    static ServiceStandIns& Current() { return Application::Current().Get<ServiceStandIns>(); }

    AdvertStandIn advertsA{"Adverts A"};
    AdvertStandIn advertsB{"Adverts B"};
    StoreStandIn store;
    AnalyticsAStandIn analyticsA;
    AnalyticsBStandIn analyticsB;
    NotificationStandIn notifications;
    UserReportStandIn userReports;

    std::vector<std::string> requests; // one line each, such as "Store: buy gold_01"
    void Note(std::string request);

    // Shows cards to the player. Without it the stand-ins give their preset answers.
    std::function<void(StandInCard)> showCard;

    // Calls back as often and as late as the answer says.
    void Answer(const StandInAnswer& answer, std::function<void()> call);
    void BeforeFrame() override;

private:
    struct Waiting
    {
        double time;
        std::function<void()> call;
    };
    std::vector<Waiting> _waiting;
};
