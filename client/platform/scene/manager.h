#pragma once
#include "base/operation.h"
#include "platform/scene/scene.h"

// A manager: one instance for the whole run, on a node of its own, made at its first use.
// What it keeps, it keeps in its members, so that all of it ends with the run.
//
//   class MailManager : public ManagerTemplate<MailManager> {
//     void InitManager() override { ... }
//   };
//   REGISTER(MailManager);
//   MailManager::Instance()->...
template <class T>
class ManagerTemplate : public Component {
 public:
  static Ref<T> Instance() {  // none once it has been destroyed: callers during Stop test for it
    CreateInstance();
    return instance_;
  }
  static Ref<T> Existing() { return run_ == Scene::Run() ? instance_ : nullptr; }  // without making it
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
  static inline int run_ = 0;  // the run in which it was made
};
