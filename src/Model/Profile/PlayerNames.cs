using System.Globalization;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>
/// Rules for player names. They only allow digits, common symbols and letters from the game's languages, because other characters could
/// make a name misleading.
/// </summary>
public static class PlayerNames
{
    public const int MaxLength = 12;

    private const string AllowedSymbols = "1234567890 !@#$%^&*()_+-=;':/?<,>.\"|[]{}";

    /// <summary>Invisible letters that stand for a missing part of a Korean syllable.</summary>
    private const string HangulFillers = "\u115F\u1160";

    public static bool Accepts(string name) => name.Length <= MaxLength && !string.IsNullOrWhiteSpace(name) && name.All(Accepts);

    /// <summary>Returns a random name from the list of bot names, for players who can't type one.</summary>
    public static string Suggest() => ConfigProvider.GetBotNames().Where(Accepts).ToArray().GetRandomElement()!;

    public static bool Accepts(char character) =>
        (CjkTextDetector.IsCjkChar(character) && !HangulFillers.Contains(character, StringComparison.Ordinal))
        || AllowedSymbols.Contains(character, StringComparison.Ordinal)
        || (IsInSupportedAlphabet(character) && IsLetterOrMark(character));

    private static bool IsInSupportedAlphabet(char character) => character is
        <= '\u024F' or (>= '\u1E00' and <= '\u1EFF')      // Latin
        or (>= '\u0400' and <= '\u052F')                  // Cyrillic
        or (>= '\u0900' and <= '\u097F');                 // Devanagari

    /// <summary>Whether a character is a letter or a combining mark. Hindi writes most vowels as marks on the preceding letter.</summary>
    private static bool IsLetterOrMark(char character) =>
        char.IsLetter(character) || char.GetUnicodeCategory(character) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;
}
