using System.Globalization;
using Kelthorn.Content;
using Morvek.Common;

namespace Kelthorn.Profile;

/// <summary>What players can be called: the letters of all languages that the game speaks, and no signs that pretend to be something else.</summary>
public static class PlayerNames
{
    public const int MaxLength = 12;

    private const string AllowedSigns = "1234567890 !@#$%^&*()_+-=;':/?<,>.\"|[]{}";

    public static bool Accepts(string name) => name.Length <= MaxLength && !string.IsNullOrWhiteSpace(name) && name.All(Accepts);

    /// <summary>For those who can't type one.</summary>
    public static string Propose() => ConfigProvider.GetBotNames().Where(Accepts).ToArray().GetRandomElement()!;

    public static bool Accepts(char character) =>
        CjkTextDetector.IsCjkChar(character) || AllowedSigns.Contains(character, StringComparison.Ordinal) || (IsOfOurAlphabets(character) && IsLetterOrMark(character));

    private static bool IsOfOurAlphabets(char character) => character is
        <= '\u024F' or (>= '\u1E00' and <= '\u1EFF')      // Latin
        or (>= '\u0400' and <= '\u052F')                  // Cyrillic
        or (>= '\u0900' and <= '\u097F');                 // Devanagari

    /// <summary>Vowels of Hindi are marks on the letter before.</summary>
    private static bool IsLetterOrMark(char character) =>
        char.IsLetter(character) || char.GetUnicodeCategory(character) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;
}
