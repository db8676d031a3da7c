/*
 * Checks the text and date helpers against fixed expected strings, so a change in rounding,
 * culture or parsing shows up as a plain text difference. The format tests keep pairs of result
 * and expected text in a table and compare them in one loop. The UTF-8 test covers counting,
 * raising to capitals and repairing broken bytes. The date tests go from calendar parts to ticks
 * of 100 ns, then to text or the saved number and back. No state is shared between the tests.
 */
#include "engine/text/Format.h"
#include "engine/text/Utf8.h"

#include <gtest/gtest.h>

namespace
{
TEST(TextFormat, WritesNumbersAlikeEverywhere)
{
    // Its underlying type is a character type, so the expected "2" also makes sure that an enum is
    // written as a number and not as the character with code 2.
    enum class Tier : std::uint8_t
    {
        Third = 2
    };
    // Halves round away from zero, so 2.5 gives 3 and -2.5 gives -3. Rounding goes by the shortest
    // decimal digits: 1.005 is stored slightly below that value, yet F2 must give 1.01. A negative
    // number that rounds to zero loses its sign, as -0.3 gives 0.
    const struct
    {
        std::string text, expected;
    } cases[] = {
        {Text::Format("{0:F0}/{1:F0}", 37.6f, 100.0f), "38/100"},
        {Text::Format("{0}/{1}", 37.5f, 100.0f), "37.5/100"},
        {Text::Format("{0} {1} {2} {3}", 0.1f, 0.1, -1e-7f, 1e30f), "0.1 0.1 -1E-07 1E+30"},
        {Text::Format("{0} {1}", INT64_MIN, UINT64_MAX), "-9223372036854775808 18446744073709551615"},
        {Text::Format("{0:F0} {1:F0} {2:F0} {3:F0}", 0.5f, 2.5, -2.5, 999.5), "1 3 -3 1000"},
        {Text::Format("{0:F1} {1:f2} {2:F2} {3:F0}", 0.35f, 1.005, 0.001, -0.3), "0.4 1.01 0.00 0"},
        {Text::Format("{0:00h}:{1:00m} {2:00 env days}", 7ull, 5ull, 123ull), "07h:05m 123 env days"},
        {Text::Format("{0:00}:{0:00}:{1:00}", -5.4f, 0), "-05:-05:00"},
        {Text::Format("{0:+#;-#;+0}{1:+#;-#;+0}{2:+#;-#;+0}", 12, -3, 0), "+12-3+0"},
        {Text::Format("{0:+#;-#;+0}", -0.4f), "+0"},
        {Text::Format("{0:P} {1:P0} {2:P}", 0.376f, 1, -12.5), "37.60 % 100 % -1,250.00 %"},
        {Text::Format("{0:0.##} {1:0.##} {2:#,##0} {3:0%}", 1.5, 2.0, 1234567, 0.256), "1.5 2 1,234,567 26%"},
        {Text::Format("{0:D3} {1:X2}{2:x} {3:N0}", 7, 10, 255, 1234.5), "007 0Aff 1,235"},
        {Text::Format("[{0,5}] [{0,-5}]", "жук"), "[  жук] [жук  ]"},
        {Text::Format("{0} {1} {2}", Tier::Third, true, std::string("x")), "2 True x"},
        {Text::Format("{0:F0} {1:00}", NAN, INFINITY), "NaN Infinity"},
        {Text::ToString(37.6f, "f0") + Text::ToString(10.0f), "3810"},
        {Text::ToString(0.5f, "0"), "1"},
    };
    for (const auto& [text, expected] : cases)
        EXPECT_EQ(text, expected);
}

TEST(TextFormat, SurvivesWhatTranslatorsWrite)
{
    // Translated texts can hold broken placeholders, so a placeholder that can't be read or has no
    // argument is copied as it stands instead of failing. Doubled braces give single ones.
    const std::pair<const char*, const char*> cases[] = {
        {"no place", "no place"},
        {"{1} and {0}", "b and a"},
        {"{0} {2:F0}", "a {2:F0}"},
        {"{{0}} {0}", "{0} a"},
        {"{0", "{0"},
        {"{", "{"},
        {"}{0}{", "}a{"},
        {"{x} {} {-1}", "{x} {} {-1}"},
        {"{99999999999999999999}", "{99999999999999999999}"},
        {"{0,}", "{0,}"},
        {"{0 }", "{0 }"},
    };
    for (const auto& [format, expected] : cases)
        EXPECT_EQ(Text::Format(format, "a", "b"), expected);
    EXPECT_EQ(Text::Format("{0}"), "{0}");
}

TEST(TextFormat, PercentageFollowsTheDevice)
{
    EXPECT_EQ(Text::Percent(0.376f), "37.60 %");
    // The braces hold the decimal sign, the group sign and the pattern, where n stands for the
    // number: 12.3456 is 1234.56 percent.
    EXPECT_EQ(Text::Percent(12.3456, {",", ".", "%n"}), "%1.234,56");
}

TEST(Utf8, ReadsRepairsAndRaises)
{
    // Length counts characters, not bytes: these six take 14 bytes.
    EXPECT_EQ(Text::Length("жук €😀"), 6u);
    EXPECT_EQ(Text::ToUpper("straße, ёж, ґ ўж, éÿž œuf 7÷"), "STRASSE, ЁЖ, Ґ ЎЖ, ÉŸŽ ŒUF 7÷");
    // Greek capitals drop the accent, but the single word ή keeps it, and ό before ι passes it on
    // as a diaeresis, so ρολόι becomes ΡΟΛΟΪ.
    EXPECT_EQ(
        Text::ToUpper("Άγκυρα ή πυξίδα; Η ποιήτρια, ο ρολός, το ρολόι, η πραΰτητα"),
        "ΑΓΚΥΡΑ Ή ΠΥΞΙΔΑ; Η ΠΟΙΗΤΡΙΑ, Ο ΡΟΛΟΣ, ΤΟ ΡΟΛΟΪ, Η ΠΡΑΫΤΗΤΑ");
    EXPECT_EQ(Text::Repair("ok €😀"), "ok €😀");
    // A stray continuation byte, a cut character, an overlong slash, a surrogate, a value beyond the last character.
    for (std::string broken : {"\x80", "\xE2\x82", "\xC0\xAF", "\xED\xA0\x80", "\xF4\x90\x80\x80"})
    {
        EXPECT_FALSE(Text::IsValid("a" + broken));
        std::string repaired = Text::Repair("a" + broken + "b");
        EXPECT_TRUE(Text::IsValid(repaired));
        // Each broken byte becomes one replacement character, so the two bytes of a cut character
        // give 4 with the a and b around them.
        EXPECT_EQ(Text::Length(repaired), broken.size() + 2);
    }
}

TEST(Dates, WritesAndReadsDates)
{
    DateTime date = DateTime::From(2024, 2, 29, 15, 4, 5, 60).value();
    EXPECT_EQ(date.ticks, 638448158450600000);
    EXPECT_EQ(date.ToString("h:mm:ss"), "3:04:05");
    EXPECT_EQ(date.ToString("dd.MM.yy"), "29.02.24");
    EXPECT_EQ(date.ToString("dddd d MMM yyyy, hh.mm tt"), "Thursday 29 Feb 2024, 03.04 PM");
    // Date cuts the time to midnight, which a 12-hour clock shows as 12 and not 0.
    EXPECT_EQ(date.Date().ToString("h:mm"), "12:00");
    EXPECT_EQ(Text::Format("{0}{1:HH}ч{2:mm}м.txt", "[Logs] ", date, date), "[Logs] 15ч04м.txt");
    EXPECT_EQ(DateTime().ToString("yyyy-MM-dd ddd"), "0001-01-01 Mon");
    EXPECT_EQ(DateTime{DateTime::MaxTicks}.ToString("yyyy-MM-dd"), "9999-12-31");

    // Offsets are taken off to reach the same moment: 17:34:05 at +02:30 and 05:04:05 at -1000 are
    // both 15:04:05.
    for (const char* text :
         {"2024-02-29T15:04:05.06Z", "2024-02-29 15:04:05.0600000", "2024-02-29T17:34:05.060+02:30",
          "2024-02-29T05:04:05.06-1000"})
        EXPECT_EQ(DateTime::Parse(text), date) << text;
    EXPECT_EQ(DateTime::Parse("2024-02-29T15:04Z"), DateTime::From(2024, 2, 29, 15, 4));
    // Parsing takes the whole text or nothing, so a day that doesn't exist, a half-written time
    // and trailing words all give no value.
    for (const char* text :
         {"", "now", "2023-02-29", "2024-02-29T", "2024-02-29T25:00", "2024-02-29T15:04:05.06 or so",
          "2024-02-29T15:04+", "2024-2-9"})
        EXPECT_EQ(DateTime::Parse(text), std::nullopt) << text;
}

TEST(Dates, SavedFormKeepsTheDate)
{
    DateTime date{638448158450600000};
    EXPECT_EQ(date.ToSaved(), INT64_MIN + 638448158450600000);
    EXPECT_EQ(DateTime::FromSaved(date.ToSaved()), date);
    // Without the INT64_MIN that ToSaved adds, -1 would stand for INT64_MAX ticks, far beyond the
    // year 9999.
    EXPECT_EQ(DateTime::FromSaved(-1), std::nullopt);
}

TEST(Dates, SpansRoundToMillisecondsAndCutTheirParts)
{
    // 62.5 ms rounds to 63 ms, which is 630,000 ticks; the negative span mirrors it.
    EXPECT_EQ(TimeSpan::FromSeconds(0.0625).ticks, 630'000);
    EXPECT_EQ(TimeSpan::FromSeconds(-0.0625).ticks, -630'000);
    EXPECT_THROW(TimeSpan::FromSeconds(NAN), std::invalid_argument);
    // A span too long for 64 bits stops at the limit, about 10.7 million days, instead of
    // overflowing.
    EXPECT_GT(TimeSpan::FromSeconds(1e300).TotalDays(), 10'000'000);
    // This is 1 day, 1 hour, 2 minutes and 5.9 seconds. Hours gives the part within the day, not
    // 25, and the patterns cut the 0.9 rather than rounding up to 6.
    TimeSpan span = TimeSpan::FromSeconds(90125.9);
    EXPECT_EQ(span.Hours(), 1);
    EXPECT_EQ(span.ToString("mm\\:ss"), "02:05");
    EXPECT_EQ(span.ToString("h:mm:ss"), "1:02:05");
    EXPECT_EQ(span.ToString(), "1.01:02:05.9000000");
    EXPECT_EQ(TimeSpan::FromSeconds(-61).ToString("m:ss"), "1:01");
    // INT64_MIN has no positive counterpart, so the subtraction can't simply negate it; the result
    // stops at the last date.
    EXPECT_EQ((DateTime{5} - TimeSpan{INT64_MIN}).ticks, DateTime::MaxTicks);
}
} // namespace
