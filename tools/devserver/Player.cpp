/*
 * Holds a player's state twice, as it is now and as it was at the last commit, so that a request
 * can be taken back. Messages are parsed from their text when first asked for, and copied before
 * the caller can change them. After that commit() moves what differs into the kept state and saves
 * it, or rollBack() restores the kept one.
 */
#include "devserver/Player.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <utility>

#include "engine/base/Guard.h"
#include "msgcomm.pb.h"

namespace plorx::devserver {

Player::Player(std::string key, std::string path)
    : m_key(std::move(key)), m_file(std::move(path)), m_kept(m_file.load()), m_now(m_kept.values) {}

Player::~Player() {
  // Numbers that were only seen may still be waiting here. What was never committed is not in
  // m_kept, and is not saved.
  if (m_hasSeen || !isSaved()) m_file.save(m_kept, {});
}

Message& Player::message(const std::string& name, const Message& prototype,
                         const std::function<void(Message&)>& begin) {
  // Asked before the next line, whose [] makes the entry.
  const bool known = m_kept.messages.contains(name);
  Kept::Text& kept = m_kept.messages[name];
  Opened& opened = m_messages[name];
  if (!opened.now) {
    opened.now = kept.parse(prototype);
    if (!opened.now) throw ScriptError(name + " is no " + prototype.GetTypeName());
    kept.type = prototype.GetTypeName();
    if (!known && begin) {
      begin(*opened.now);
      kept = Kept::Text::of(*opened.now);
    }
  }
  if (opened.now->GetDescriptor() != prototype.GetDescriptor()) {
    throw ScriptError(name + " is kept as a " + opened.now->GetTypeName());
  }
  // One copy for each round between commits, taken after begin(), so that a fresh message is no
  // change until the caller alters it.
  if (!opened.before) {
    opened.before.reset(prototype.New());
    opened.before->CopyFrom(*opened.now);
  }
  return *opened.now;
}

const Message* Player::before(const std::string& name) const {
  const auto found = m_messages.find(name);
  return found == m_messages.end() ? nullptr : found->second.before.get();
}

std::string Player::roleName() {
  const Message& role = message("role", MsgRoleInfo::default_instance());
  return static_cast<const MsgRoleInfo&>(role).nick_name();
}

void Player::forgetNumbers(const std::string& prefix) {
  for (auto& [name, value] : m_now.numbers) {
    // Set to 0 and not erased, since Values::since() would miss a name that is gone.
    if (name.starts_with(prefix)) value = 0;
  }
}

void Player::commit() {
  const Kept::Values changes = m_now.since(m_kept.values);
  bool changed = !changes.isEmpty();
  m_hasSeen |= m_now.numbers != m_kept.values.numbers;
  m_kept.values = m_now;
  for (auto& [name, opened] : m_messages) {
    const std::unique_ptr<Message> before = std::move(opened.before);
    if (!before || before->SerializeAsString() == opened.now->SerializeAsString()) continue;
    m_kept.messages[name] = Kept::Text::of(*opened.now);
    changed = true;
  }
  std::optional<Kept::Answer> answer = std::exchange(m_newAnswer, {});
  // A request that changed nothing saves nothing, and its answer is dropped, too. Numbers that
  // were only seen wait in m_hasSeen for the next save.
  if (!changed) return;
  if (answer) m_kept.remember(std::move(*answer));
  m_file.save(m_kept, changes);
  m_hasSeen = false;
}

void Player::rollBack() {
  m_newAnswer.reset();
  m_now = m_kept.values;
  for (auto& [name, opened] : m_messages) {
    // This frees the message that callers were changing, so a reference from message() must not be
    // used afterwards.
    if (opened.before) opened.now = std::move(opened.before);
  }
}

const std::string* Player::answerTo(const std::string& request) const {
  const auto found = std::ranges::find(m_kept.answers, request, &Kept::Answer::request);
  return found == m_kept.answers.end() ? nullptr : &found->packages;
}

void Player::keepAnswer(std::string request, std::string packages) {
  m_newAnswer = {std::move(request), std::move(packages), false};
}

}  // namespace plorx::devserver
