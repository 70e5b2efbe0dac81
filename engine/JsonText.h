#pragma once
#include <string>
#include <string_view>

// How JSON is spelled: shared by those who write trees and those who write values.
namespace Vesko {

inline constexpr std::string_view kDoesNotFit = "this number is too large or too small here";

class JsonWriter {
 public:
  JsonWriter(std::string& out, bool indented) : out(out), indented(indented) {}

  void Open(char bracket);
  void Close(char bracket);
  void Item();  // before each element of a list
  void Name(std::string_view name);

  void Null() { out += "null"; }
  void Bool(bool value) { out += value ? "true" : "false"; }
  void Text(std::string_view text);
  template <class T>
  void Number(T number);  // floats in the shortest form that reads back equal; null when not finite

 private:
  void breakLine();

  std::string& out;
  const bool indented;
  int depth = 0;
  bool isFirst = true;
};

}  // namespace Vesko
