#pragma once

#include <exception>
#include <functional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace plorx {

// An impossible state or missing data. The text names the file, table or node.
class ScriptError : public std::runtime_error {
 public:
  explicit ScriptError(const std::string& message);
  // The calls that led to where it was made, the innermost first, a line each.
  std::string trace() const;

 private:
  std::vector<void*> m_calls;
};

// Takes the errors that guarded() stops. The newest living trap hears them; without one they go to
// the error output.
class ErrorTrap {
 public:
  using Sink = std::function<void(const std::string& message)>;

  explicit ErrorTrap(Sink sink);
  ~ErrorTrap();
  ErrorTrap(const ErrorTrap&) = delete;
  ErrorTrap& operator=(const ErrorTrap&) = delete;

  static void report(const std::string& message) noexcept;

 private:
  static ErrorTrap* s_current;

  Sink m_sink;
  ErrorTrap* m_outer;
};

// The one guard around every call from outside: a frame's phase, a touch, a timer, an answer. An
// error ends that call only and is reported once. True when the call came through.
template <class Call>
bool guarded(Call&& call) noexcept {
  try {
    std::forward<Call>(call)();
    return true;
  } catch (const std::exception& error) {
    ErrorTrap::report(error.what());
  } catch (...) {
    ErrorTrap::report("unknown error");
  }
  return false;
}

// Calls what an author has set, if he has. A copy runs, for the call may set another one or end
// whoever keeps it; its error ends only itself.
template <class... Parameters, class... Arguments>
void callBack(std::function<void(Parameters...)> call, Arguments&&... arguments) {
  if (call) guarded([&] { call(std::forward<Arguments>(arguments)...); });
}

}  // namespace plorx
