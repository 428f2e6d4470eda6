using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>The typefaces of the interface by what they are for.</summary>
public sealed record TextStyleSettings : SettingsRecord
{
    [JsonPropertyName("textStyles")] public required IReadOnlyList<TextStyle> TextStyles { get; init; }

    public TextStyle? Get(string style) => TextStyles.FirstOrDefault(s => s.Name == style);

    /// <param name="Font">A name registered with <see cref="Typefaces"/>.</param>
    public sealed record TextStyle([property: JsonPropertyName("name")] string Name, [property: JsonPropertyName("font")] string Font)
    {
        public void Apply(Label label) => label.Style = label.Style with { Face = Font, Color = (SkiaSharp.SKColor)label.Color };
    }
}
