using System.Globalization;
using System.Text;

namespace Morvek.Common;

/// <summary>Converts names to snake case for analytics events and properties: GameSaveLoaded becomes game_save_loaded.</summary>
internal static class SnakeCase
{
    public static string From(string text)
    {
        var result = new StringBuilder(text.Length + 8);
        // Category of the last character written. SpaceSeparator stands for skipped characters. Null means that no underscore is needed,
        // because the text has just begun or an underscore was just written.
        UnicodeCategory? lastCategory = null;

        for (int i = 0; i < text.Length; i++)
        {
            char character = text[i];
            if (character == '_')
            {
                result.Append(character);
                lastCategory = null;
                continue;
            }

            var category = char.GetUnicodeCategory(character);
            switch (category)
            {
                case UnicodeCategory.UppercaseLetter or UnicodeCategory.TitlecaseLetter:
                    bool endsAbbreviation =
                        lastCategory is not (null or UnicodeCategory.DecimalDigitNumber)
                        && i + 1 < text.Length
                        && char.IsLower(text[i + 1]);
                    if (lastCategory is UnicodeCategory.SpaceSeparator or UnicodeCategory.LowercaseLetter || endsAbbreviation)
                        result.Append('_');
                    break;
                case UnicodeCategory.LowercaseLetter or UnicodeCategory.DecimalDigitNumber:
                    if (lastCategory is UnicodeCategory.SpaceSeparator) result.Append('_');
                    break;
                default:
                    if (lastCategory is not null) lastCategory = UnicodeCategory.SpaceSeparator;
                    continue;
            }

            result.Append(char.ToLowerInvariant(character));
            lastCategory = category;
        }
        return result.ToString();
    }
}
