using System.Diagnostics.CodeAnalysis;
using SkiaSharp;

namespace Morvek.Common;

public static class StringHelper
{
    public static bool Contains(string? text, string value, StringComparison comparison) => text is not null && text.Contains(value, comparison);

    public static bool ContainsIgnoreCase(this IEnumerable<string> texts, string value) => texts.Contains(value, StringComparer.OrdinalIgnoreCase);

    public static string Truncate(this string text, int maxLength) => text.Length > maxLength ? text[..maxLength] : text;

    /// <summary>Wraps text in a colour tag, for labels that support rich text.</summary>
    public static string WrapColor(this string text, SKColor color) => $"<color=#{color.Red:X2}{color.Green:X2}{color.Blue:X2}>{text}</color>";

    /// <summary>Converts a name to snake case: GameSaveLoaded becomes game_save_loaded, and XMLReader becomes xml_reader.</summary>
    [return: NotNullIfNotNull(nameof(text))]
    public static string? ToSnakeCase(this string? text) => text is null ? null : SnakeCase.From(text);
}
