#pragma once

#include "engine/scene/Component.h"
#include "persistence/StorageFiles.h"

#include <list>

namespace Core::Storage
{
// Loads, writes and deletes the saved records of the running game. A model hands its record over when it is enabled;
// from then on each ChangeData of the record has it written, at once or by the next pass over the changed ones, as its
// TimeSave says. Who asks to end the game has the changed ones written first; a pause or a kill saves nothing.
//
// A pass counts as a whole: a game that is killed goes on with all of it or with nothing of it. It is written beside
// the game, and announced when it is on disk. What fails is logged, told by OnSaveFailed, and tried again by the next
// pass; nobody who changes a record or has it saved needs to care.
class StorageModel : public Component
{
public:
    StorageModel();
    ~StorageModel() override;
    void OnEnable() override;
    void Update() override;

    IStorage& Storage() const { return *_storage; }
    std::filesystem::path SaveRootPath() const { return _storage->RootPath(); }

    // Tracks the record and loads it. False if there was nothing to load: then it keeps its defaults.
    bool TryProcessing(const Record& record);
    // All of them; true if each was loaded.
    template <class T>
    bool TryProcessing(const std::vector<std::shared_ptr<T>>& records)
    {
        bool areLoaded = true;
        for (const std::shared_ptr<T>& record : records)
            areLoaded &= TryProcessing(Record(record));
        return areLoaded;
    }
    void Tracking(const Record& record);
    bool TryLoad(IUnique& record);
    bool IsHasSave(const IUnique& record) const;
    // For a record that holds what the game doesn't know: its file is copied aside before that is lost.
    void KeepCopy(const IUnique& record, const std::string& reason);
    // Its changes are no longer saved, nor those that wait. The full pass goes on writing immortal ones.
    void Untracking(const IUnique& record);
    // The same, but a change that waits is still written: its owner goes with its scene.
    void Release(const IUnique& record);

    void Save(const IUnique& record); // now; throws if it can't
    void SaveIfChanged(const IUnique& record);
    void SaveChanged(); // and deletes what was cleared
    void SaveAll();     // every tracked record
    void SaveLateSavable();

    void Clear(const IUnique& record); // its file goes with the next pass over the changed ones
    void ClearPendingToClear();
    void ClearTracked(); // deletes the files of all but immortal records
    void ClearChanged();
    void ClearLateSavable();
    void ClearAll(); // every file
    void ClearAllWithImmortal();
    // A new game begins: only immortal records are kept, as they are now.
    void ClearForNewGame();
    // From now on nothing is written, until the scenes are loaded anew: what is still running has the old state.
    void StopWriting() { _isWriting = false; }
    bool IsWriting() const { return _isWriting; }

    std::vector<Record> Tracked() const; // immortal ones last
    std::vector<Record> Changed() const;
    std::vector<Record> LateSavable() const;

    bool IsSavingAll = false;
    bool IsSavingChanged = false;
    bool IsSavingLate = false;

    // Before a pass, those who keep their state elsewhere write it into their records.
    Event<> OnPackData;
    Event<> OnPreSaveAll;
    Event<> OnPreSaveChanged;
    // It is on disk.
    Event<> OnSaveAll;
    Event<> OnSaveChanged;
    Event<> OnSaveFailed;

private:
    struct Entry;
    using Entries = std::list<Entry>;

    void OnDataChanged(IUnique& record, DataBase::SaveTime saveTime);
    Entry* Find(const IUnique& record);
    void Listen(IUnique& record);
    void StopListening(IUnique& record);
    Record Track(const Record& record);
    void Write(const IUnique& record);
    void Write(const std::vector<Record>& records, const std::vector<std::string>& cleared);
    void SaveTracked(const std::vector<std::string>& cleared);
    std::vector<Record> TakeWaiting(bool Entry::*queue);
    std::vector<std::string> TakePendingToClear();
    void KeepIfUsedAgain(const IUnique& record);
    void FinishIfStepped();
    void Announce();
    std::vector<Record> Waiting(bool Entry::*queue) const;
    void Empty(bool Entry::*queue);
    std::vector<std::string> ForgetTracked();
    void Forget(bool isWithImmortal);
    Entries::iterator Erase(Entries::iterator entry);
    void EraseId(Entries::iterator entry);

    std::unique_ptr<StorageFiles> _storage;
    bool _isWriting = true;
    bool _isAwaited = false;                               // something was handed over to be written
    bool _announcesAll = false, _announcesChanged = false; // once it is on disk
    Entries _entries;                                      // in the order in which they were tracked
    std::unordered_map<const IUnique*, Entries::iterator> _byRecord;
    std::unordered_multimap<std::string, Entries::iterator> _byId;
    std::map<std::string, bool> _pendingToClear; // true: tracked again since, so what is written now is to stay
};
} // namespace Core::Storage
