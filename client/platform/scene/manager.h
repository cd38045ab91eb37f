#pragma once
#include "base/operation.h"
#include "platform/scene/scene.h"

// Base of managers. There is one instance per run, created on first use, on a node of its own. Keep all state in
// members, so that it ends with the run.
//
//   class MailManager : public ManagerTemplate<MailManager> {
//     void InitManager() override { ... }
//   };
//   REGISTER(MailManager);
//   MailManager::Instance()->...
template <class T>
class ManagerTemplate : public Component {
 public:
  static Ref<T> Instance() {  // none after it has been destroyed, so code that runs during Stop must check
    CreateInstance();
    return instance_;
  }
  static Ref<T> Existing() { return run_ == Scene::Run() ? instance_ : nullptr; }  // doesn't create it
  static bool CreateInstance() {
    if (run_ == Scene::Run()) return false;
    Ref<Node> node = Scene::Add("_" + std::string(FindClass(typeid(T))->name));
    node->survivesLevels = true;
    node->template Add<T>();
    return true;
  }

 protected:
  virtual void InitManager() {}

 private:
  void OnCreate() final {
    if (run_ == Scene::Run()) {
      LogInfo("Duplicated singlton(" + std::string(FindClass(typeid(T))->name) + ") in scene");
      return Scene::DestroyNow(this);
    }
    run_ = Scene::Run();
    instance_ = static_cast<T*>(this);
    InitManager();
  }

  static inline Ref<T> instance_;
  static inline int run_ = 0;  // the run in which it was created
};
