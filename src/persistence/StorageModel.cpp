#include "persistence/StorageModel.h"

#include "core/Logger.h"
#include "core/ModelsSystem.h"
#include "core/Order.h"
#include "engine/files/Json.h"
#include "engine/log/Log.h"

namespace Core::Storage
{
REGISTER_TYPE(StorageModel, Order::Model)

// A record that is tracked or waits to be written. It belongs to its model: once that is gone, only a waiting change
// keeps it alive, and its entry remembers that there is a file.
struct StorageModel::Entry
{
    std::string id;
    std::weak_ptr<IUnique> record;
    Record waiting;
    bool isImmortal = false;
    bool isTracked = true;
    bool isChanged = false;
    bool isLate = false;

    void Wait(bool Entry::*queue)
    {
        this->*queue = true;
        waiting = record.lock();
    }
    void StopWaiting(bool Entry::*queue)
    {
        this->*queue = false;
        if (!isChanged && !isLate)
            waiting = nullptr;
    }
};

namespace
{
// Set for as long as it lives.
class Flag
{
public:
    explicit Flag(bool& flag) : _flag(flag) { _flag = true; }
    ~Flag() { _flag = false; }
    Flag(const Flag&) = delete;
    Flag& operator=(const Flag&) = delete;

private:
    bool& _flag;
};

// Calls it and logs what it throws.
template <class Call>
void Guard(const std::string& prompt, Call call)
{
    try
    {
        call();
    }
    catch (...)
    {
        Log::Exception(prompt);
    }
}

bool Has(DataBase::SaveTime saveTime, DataBase::SaveTime bit)
{
    return (static_cast<int>(saveTime) & static_cast<int>(bit)) != 0;
}
} // namespace

StorageModel::StorageModel() : _storage(std::make_unique<StorageMobile>()) {}

StorageModel::~StorageModel() = default;

void StorageModel::Awake()
{
    Guard("Can't prepare the save folder: ", [this] { _storage->Open(); });
}

bool StorageModel::TryProcessing(const Record& record)
{
    const std::string unwritten = Track(record);
    if (unwritten.empty())
        return TryLoad(*record);
    std::string ignored;
    Json::Read(unwritten, *record, ignored);
    OnDataChanged(*record, DataBase::SaveTime::Deffered);
    return true;
}

void StorageModel::Tracking(const Record& record)
{
    Track(record);
}

// Gives what waited under this id and can't be written, as on a full disk: it is newer than the file.
std::string StorageModel::Track(const Record& record)
{
    Types::Of(dynamic_cast<const Object&>(*record)); // one without a name can't be saved: say so now
    const std::string& id = record->UUID();
    std::string unwritten = SettleEarlier(id);
    if (const auto pending = _pendingToClear.find(id); pending != _pendingToClear.end())
        pending->second = true;
    if (Entry* const known = Find(*record))
        known->isTracked = true;
    else
    {
        const bool isImmortal = dynamic_cast<IImmortal*>(record.get()) != nullptr;
        _byId.emplace(id, _entries.insert(_entries.end(), {.id = id, .record = record, .isImmortal = isImmortal}));
    }
    Listen(*record);
    return unwritten;
}

// What still waits under this id must be in the file before that is loaded. Records whose model is gone are forgotten.
std::string StorageModel::SettleEarlier(const std::string& uuid)
{
    std::string unwritten;
    std::vector<Entries::iterator> entries;
    for (auto [known, end] = _byId.equal_range(uuid); known != end; ++known)
        entries.push_back(known->second);
    for (const auto entry : entries)
    {
        if (const Record waiting = entry->waiting)
        {
            try
            {
                Write(*waiting);
            }
            catch (...)
            {
                Log::Exception("Can`t save changes: ");
                if (!_pendingToClear.contains(uuid))
                    unwritten = Json::Write(*waiting);
            }
            entry->StopWaiting(&Entry::isChanged);
            entry->StopWaiting(&Entry::isLate);
        }
        if (entry->record.expired())
            Erase(entry);
    }
    return unwritten;
}

bool StorageModel::TryLoad(IUnique& record)
{
    if (!IsHasSave(record))
        return false;
    try
    {
        _storage->Load(record);
        return true;
    }
    catch (const std::exception&) // the storage has logged it
    {
        return false;
    }
}

bool StorageModel::IsHasSave(const IUnique& record) const
{
    return !_pendingToClear.contains(record.UUID()) && _storage->IsHasSave(record);
}

void StorageModel::Untracking(const IUnique& record)
{
    Entry* const entry = Find(record);
    if (!entry)
        return;
    const Record alive = entry->record.lock(); // a waiting change may be all that keeps it
    StopListening(*alive);
    entry->StopWaiting(&Entry::isChanged);
    entry->StopWaiting(&Entry::isLate);
    if (!entry->isImmortal)
        for (auto [known, end] = _byId.equal_range(record.UUID()); known != end; ++known)
            if (&*known->second == entry)
            {
                Erase(known->second);
                return;
            }
}

StorageModel::Entry* StorageModel::Find(const IUnique& record) const
{
    for (auto [known, end] = _byId.equal_range(record.UUID()); known != end; ++known)
        if (known->second->record.lock().get() == &record)
            return &*known->second;
    return nullptr;
}

StorageModel::Entries::iterator StorageModel::Erase(Entries::iterator entry)
{
    for (auto [known, end] = _byId.equal_range(entry->id); known != end; ++known)
        if (known->second == entry)
        {
            _byId.erase(known);
            break;
        }
    return _entries.erase(entry);
}

void StorageModel::Listen(IUnique& record)
{
    StopListening(record); // never twice
    if (auto* const data = dynamic_cast<DataBase*>(&record))
        data->OnDataChanged.Add(this, &StorageModel::OnDataChanged);
}

void StorageModel::StopListening(IUnique& record)
{
    if (auto* const data = dynamic_cast<DataBase*>(&record))
        data->OnDataChanged.Remove(this, &StorageModel::OnDataChanged);
}

void StorageModel::OnDataChanged(IUnique& record, DataBase::SaveTime saveTime)
{
    using enum DataBase::SaveTime;
    if (saveTime == None)
        throw std::logic_error("a record that is never saved was changed");
    if (Has(saveTime, Instantly))
        Save(record);
    for (const auto& [bit, queue] : {std::pair(Deffered, &Entry::isChanged), std::pair(ChangeContext, &Entry::isLate)})
        if (Entry* const entry = Has(saveTime, bit) ? Find(record) : nullptr)
        {
            StopListening(record);
            entry->Wait(queue);
        }
}

void StorageModel::Save(const IUnique& record)
{
    try
    {
        Write(record);
    }
    catch (...)
    {
        Log::Exception("Can`t save changes: ");
        throw;
    }
}

void StorageModel::Write(const IUnique& record)
{
    if (!_isWriting)
        return;
    _storage->Save(record);
    if (const auto pending = _pendingToClear.find(record.UUID()); pending != _pendingToClear.end() && pending->second)
        _pendingToClear.erase(pending);
}

void StorageModel::SaveChanged()
{
    if (IsSavingChanged || IsSavingAll)
        return;
    const Flag flag(IsSavingChanged);
    OnPackData();
    OnPreSaveChanged();
    WriteWaiting(&Entry::isChanged);
    ClearPendingToClear();
    OnSaveChanged();
}

void StorageModel::SaveLateSavable()
{
    if (IsSavingLate || IsSavingAll)
        return;
    const Flag flag(IsSavingLate);
    WriteWaiting(&Entry::isLate);
}

void StorageModel::WriteWaiting(bool Entry::*queue)
{
    std::exception_ptr firstError;
    for (const Record& record : Waiting(queue))
    {
        if (const Entry* const entry = Find(*record); entry && entry->isTracked)
            Listen(*record);
        try
        {
            Write(*record);
        }
        catch (...)
        {
            if (!firstError)
                firstError = std::current_exception();
        }
    }
    if (firstError)
        std::rethrow_exception(firstError);
    Empty(queue);
}

void StorageModel::SaveAll()
{
    if (IsSavingAll)
        return;
    const Flag flag(IsSavingAll);
    Guard("Error in OnPackData: ", [this] { OnPackData(); });
    Guard("Error in OnPreSaveAll:", [this] { OnPreSaveAll(); });
    for (const Record& record : Tracked())
        try
        {
            Write(*record);
        }
        catch (...)
        {
            const std::string what = record->UUID() + " cant save";
            Logger::Error(what);
            Log::Exception("Save all data: " + what + " ");
        }
    Guard("Error in OnSaveAll: ", [this] { OnSaveAll(); });
}

std::vector<Record> StorageModel::Tracked() const
{
    std::vector<Record> result;
    for (const bool isImmortal : {false, true})
        for (const Entry& entry : _entries)
            if (entry.isTracked && entry.isImmortal == isImmortal)
                if (const Record record = entry.record.lock())
                    result.push_back(record);
    return result;
}

std::vector<Record> StorageModel::Changed() const
{
    return Waiting(&Entry::isChanged);
}

std::vector<Record> StorageModel::LateSavable() const
{
    return Waiting(&Entry::isLate);
}

std::vector<Record> StorageModel::Waiting(bool Entry::*queue) const
{
    std::vector<Record> result;
    for (const Entry& entry : _entries)
        if (entry.*queue)
            result.push_back(entry.waiting);
    return result;
}

void StorageModel::Clear(const IUnique& record)
{
    _pendingToClear[record.UUID()] = false;
}

void StorageModel::ClearPendingToClear()
{
    for (const auto& [uuid, isUsedAgain] : std::exchange(_pendingToClear, {}))
        Guard("Can`t clear uuid: " + uuid + " ", [&] { _storage->ClearByUUID(uuid); });
}

void StorageModel::ClearTracked()
{
    for (const Entry& entry : _entries)
        if (entry.isTracked && !entry.isImmortal)
            Guard("Can`t clear uuid: " + entry.id + " ", [&] { _storage->ClearByUUID(entry.id); });
    for (const Record& record : Tracked())
        StopListening(*record);
    Forget(false);
}

void StorageModel::ClearChanged()
{
    Empty(&Entry::isChanged);
}

void StorageModel::ClearLateSavable()
{
    Empty(&Entry::isLate);
}

void StorageModel::ClearAll()
{
    _storage->ClearAll();
    _pendingToClear.clear();
    Forget(false);
    Empty(&Entry::isChanged);
    Empty(&Entry::isLate);
}

void StorageModel::ClearAllWithImmortal()
{
    ClearAll();
    Forget(true);
}

void StorageModel::ClearForNewGame()
{
    ClearTracked();
    ClearChanged();
    ClearLateSavable();
    SaveAll();
    StopWriting();
}

void StorageModel::Empty(bool Entry::*queue)
{
    for (auto entry = _entries.begin(); entry != _entries.end();)
    {
        entry->StopWaiting(queue);
        entry = entry->isTracked || entry->waiting ? std::next(entry) : Erase(entry);
    }
}

void StorageModel::Forget(bool isWithImmortal)
{
    for (auto entry = _entries.begin(); entry != _entries.end();)
    {
        if (!entry->isImmortal || isWithImmortal)
        {
            if (const Record record = entry->record.lock())
                StopListening(*record);
            entry->isTracked = false;
        }
        entry = entry->isTracked || entry->waiting ? std::next(entry) : Erase(entry);
    }
}

bool LoadRecord(const Record& record)
{
    return ModelsSystem::Instance()->Get<StorageModel>()->TryProcessing(record);
}
} // namespace Core::Storage
