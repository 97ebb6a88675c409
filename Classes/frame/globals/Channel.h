// The stores and publishers through which the game is given out, by the id that the build reports.
#pragma once

namespace Channel {

inline constexpr const char* Zuvo = "1";  // the maker's own, with its own accounts
inline constexpr const char* Ios = "2";
inline constexpr const char* Woxlet = "3";
inline constexpr const char* Google = "4";
inline constexpr const char* CQarv = "5";
inline constexpr const char* GoodGame = "6";
inline constexpr const char* Yyb = "7";  // its prices are ten times ours
inline constexpr const char* Huawei = "8";
inline constexpr const char* FaceBook = "9";
inline constexpr const char* XiaoMi = "10";
inline constexpr const char* Oppo = "11";
inline constexpr const char* Vivo = "12";
inline constexpr const char* BiliBili = "13";

}  // namespace Channel
