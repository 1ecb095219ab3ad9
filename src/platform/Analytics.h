#pragma once

#include <map>
#include <string>

namespace plorx {

// The analytics SDK. This form counts nothing.
class Analytics {
 public:
  enum class Gender { male, female };

  virtual ~Analytics() = default;

  virtual void start(const std::string& /*appKey*/, const std::string& /*channel*/) {}
  // False when the SDK gives no account; the calls below speak of the account that was set last.
  virtual bool setAccount(const std::string& /*id*/) { return false; }
  virtual void setAccountType(int /*type*/) {}
  virtual void setGender(Gender /*gender*/) {}
  virtual void setGameServer(const std::string& /*server*/) {}
  virtual void setLevel(int /*level*/) {}
  virtual void event(const std::string& /*id*/,
                     const std::map<std::string, std::string>& /*data*/) {}
  virtual void missionBegin(const std::string& /*id*/) {}
  virtual void missionCompleted(const std::string& /*id*/) {}
  virtual void missionFailed(const std::string& /*id*/, const std::string& /*cause*/) {}
};

}  // namespace plorx
