using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>Maps the text styles of the user interface to typefaces. Chinese has its own settings.</summary>
public sealed record TextStyleSettings : SettingsRecord
{
    [JsonPropertyName("textStyles")] public required IReadOnlyList<TextStyle> TextStyles { get; init; }

    public TextStyle? Get(string style) => TextStyles.FirstOrDefault(s => s.Name == style);

    /// <summary>A text style and its typeface.</summary>
    /// <param name="Name">Name of the style, such as "main".</param>
    /// <param name="Font">Name of a typeface registered with <see cref="Typefaces"/>.</param>
    public sealed record TextStyle([property: JsonPropertyName("name")] string Name, [property: JsonPropertyName("font")] string Font)
    {
        public void Apply(Label label) => label.Style = label.Style with { Face = Font, Color = (SkiaSharp.SKColor)label.Color };
    }
}
