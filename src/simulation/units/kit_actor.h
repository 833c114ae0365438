// A minimal actor that is assembled in code: named states, and named kits (parts of it, such as its movement) that
// buffs attach to. The shipped game doesn't use it: battle units get their states from tables, see logic/unit_state.h.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

class TAI;
class TKit;

class TBUFF
{
public:
    virtual ~TBUFF() = default;

    virtual void Update(TKit&) {}
    virtual void Merge(TBUFF&) {} // It was bound again.
    virtual void Dissolve() {}    // A kit that holds it is destroyed.

    TAI* AI = nullptr;
    std::vector<std::string> KitNameList; // the kits that it acts on
};

class TKit
{
public:
    virtual ~TKit();

    void Update();

    TAI* AI = nullptr; // set when it is registered; without one it does nothing

private:
    friend class TAI;

    virtual void PreBUFF() {}
    virtual void PostBUFF() {}

    std::vector<std::shared_ptr<TBUFF>> m_BUFFList;
};

class TState
{
public:
    virtual ~TState() = default;

    // Enter, update and exit hooks. The first plays its animation.
    virtual void FirstUpdate(TAI&);
    virtual void Update(TAI&) {}
    virtual void LastUpdate(TAI&) {}

    std::function<void(const std::string&)> Animator;
    std::string AnimationID;
};

class TAI
{
public:
    TAI(int id, std::string type, std::string name) : ID(id), AIType(std::move(type)), Name(std::move(name)) {}
    TAI(const TAI&) = delete;

    // The kits in the order of their names, then the current state.
    void Update();
    void ChangeState(const std::string& name); // An unknown name is ignored.

    // Nothing is added under a name that is empty or taken.
    void RegisterState(const std::string& name, std::unique_ptr<TState> state);
    void RegisterKit(const std::string& name, std::unique_ptr<TKit> kit);

    void BindBUFF(const std::shared_ptr<TBUFF>& buff);
    void DissolveBUFF(const TBUFF& buff);

    const int ID;
    const std::string AIType;
    const std::string Name;
    bool IsEnable = true;

private:
    std::map<std::string, std::unique_ptr<TState>> m_StateMap;
    TState* m_CurrentState = nullptr;
    std::vector<std::shared_ptr<TBUFF>> m_BuffList;
    std::map<std::string, std::unique_ptr<TKit>> m_KitMap;
};

// Steps its actors in the order of their ids.
class TAIManager
{
public:
    void RegisterAI(const std::shared_ptr<TAI>& actor) { m_AIMap.emplace(actor->ID, actor); }
    void RemoveAI(int id) { m_AIMap.erase(id); }
    TAI* FindAI(int id) const; // null when it isn't registered
    void Update();

private:
    std::map<int, std::shared_ptr<TAI>> m_AIMap;
};
