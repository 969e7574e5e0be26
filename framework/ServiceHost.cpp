/*
 * Keeps a host's controllers and systems from enlistment to destruction and calls their operations
 * by name. A registry holds the services beside the operations bound to them, so taking a system
 * out of a living host clears both lists. When the host goes, systems are destroyed before
 * controllers, each list from its end.
 */
#include "framework/ServiceHost.h"

#include "engine/core/Log.h"

namespace Zavel {

ZVBehaviour& HostedService::Behaviour() const {
    if (!m_Behaviour) throw ArgumentNullException(std::string(_kind) + ".m_Behaviour");
    return *m_Behaviour;
}

RoutineHandle HostedService::StartCoroutine(Routine routine) const {
    return Behaviour().StartRoutine(std::move(routine));
}

void ZVBehaviour::Enlist(Registry& registry, HostedService& service) {
    try {
        // Whatever this adds to the same registry is listed ahead of the service and so outlives
        // it in OnDestroy.
        service.Initialize();
    } catch (...) {
        Destroy(service);
        throw;
    }
    registry.services.push_back(&service);
}

void ZVBehaviour::OnDestroy() {
    for (Registry* registry : {&_systems, &_controllres})
        while (!registry->services.empty()) {
            if (auto& last = registry->services.back()) Destroy(*last);
            registry->services.pop_back();
        }
}

void ZVBehaviour::RemoveSystems(const std::function<bool(const HostedService&)>& test) {
    auto& services = _systems.services;
    // Runs from the back, since an erase moves only later entries, which have been tested already.
    for (size_t i = services.size(); i-- > 0;) {
        if (!test(*services[i])) continue;
        // Without this, Send would still find the operations of a destroyed system.
        std::erase_if(_systems.operations, [&](auto& entry) { return entry.first == services[i]; });
        Destroy(*services[i]);
        services.erase(services.begin() + ptrdiff_t(i));
    }
}

ValueList ZVBehaviour::Send(const Registry& registry, const std::string& funcName,
                            const ValueList& parameters) {
    ValueList results;
    bool known = false;
    auto operations = registry.operations;  // an operation may add services
    for (auto& [service, operation] : operations) {
        if (operation.name != funcName) continue;
        known = true;
        // Checked outside the try, so a wrong count ends the whole broadcast, even after earlier
        // services have run.
        if (operation.parameters != parameters.size())
            throw ArgumentException(funcName + " takes " + std::to_string(operation.parameters) + " values");
        try {
            // A failure leaves no gap, so a result's position does not tell which service gave it.
            results.push_back(operation.call(*service, parameters));
        } catch (const std::exception& e) {
            // One service that can't take part does not keep the others from it.
            LogError(funcName + ": " + e.what());
        }
    }
    if (!known) throw Exceptions::SendFuncException(funcName);
    return results;
}

ValueList ZVBehaviour::SendController(const std::string& funcName, const ValueList& parameters) const {
    return Send(_controllres, funcName, parameters);
}
ValueList ZVBehaviour::SendSystem(const std::string& funcName, const ValueList& parameters) const {
    return Send(_systems, funcName, parameters);
}

}  // namespace Zavel

COMPONENTS(Zavel::ZVBehaviour)
