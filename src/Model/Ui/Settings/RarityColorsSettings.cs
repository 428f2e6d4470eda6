using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Rewards;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Colours of the four rarities. Each list is in the order normal, rare, epic, legendary.</summary>
public sealed record RarityColorsSettings : SettingsRecord, IValidatable, IRarityColors
{
    [JsonPropertyName("_base"), Length(4, 4)] public required IReadOnlyList<SKColor> Base { get; init; }
    [JsonPropertyName("_frames"), Length(4, 4)] public required IReadOnlyList<SKColor> Frames { get; init; }
    [JsonPropertyName("_lights"), Length(4, 4)] public required IReadOnlyList<SKColor> Lights { get; init; }
    [JsonPropertyName("_particles"), Length(4, 4)] public required IReadOnlyList<SKColor> Particles { get; init; }
    [JsonPropertyName("_uiHeaders"), Length(4, 4)] public required IReadOnlyList<SKColor> UiHeaders { get; init; }
    [JsonPropertyName("_lamps"), Length(4, 4)] public required IReadOnlyList<SKColor> Lamps { get; init; }
    [JsonPropertyName("_glows"), Length(4, 4)] public required IReadOnlyList<SKColor> Glows { get; init; }
    [JsonPropertyName("_shades"), Length(4, 4)] public required IReadOnlyList<SKColor> Shades { get; init; }
    [JsonPropertyName("_darks"), Length(4, 4)] public required IReadOnlyList<SKColor> Darks { get; init; }
    [JsonPropertyName("_inks"), Length(4, 4)] public required IReadOnlyList<SKColor> Inks { get; init; }

    /// <summary>
    /// Opening markup tags of the text styles "RarityNormal" to "RarityLegendary", by style name. Each must contain a colour.
    /// </summary>
    [JsonPropertyName("_textStyleSheet")] public required IReadOnlyDictionary<string, string> TextStyleSheet { get; init; }

    [JsonIgnore] public IReadOnlyList<SKColor> Texts => [.. Rarities.Select(rarity => TextColor(rarity) ?? SKColors.White)];

    [JsonIgnore]
    public IReadOnlyList<IReadOnlyList<SKColor>> Tones =>
        [.. Rarities.Select(rarity => ToneLists.Select(colors => colors[(int)rarity]).ToArray())];

    /// <summary>The colour lists that make up <see cref="Tones"/>, from the lightest tone to the darkest.</summary>
    private IReadOnlyList<SKColor>[] ToneLists => [Lamps, Particles, Lights, Glows, Base, UiHeaders, Shades, Darks, Inks];

    private static IEnumerable<RarityType> Rarities => Enumerable.Range(0, (int)RarityType.LastElement).Select(static rarity => (RarityType)rarity);

    public SKColor GetColor(RaritySlot slot) => slot.Kind switch
    {
        RarityColorKind.Base => Base[IndexOf(slot.Rarity)],
        RarityColorKind.Texts => Texts[IndexOf(slot.Rarity)],
        RarityColorKind.LightEffects => Lights[IndexOf(slot.Rarity)],
        RarityColorKind.Frames => Frames[IndexOf(slot.Rarity)],
        RarityColorKind.Particles => Particles[IndexOf(slot.Rarity)],
        RarityColorKind.UIHeaders => UiHeaders[IndexOf(slot.Rarity)],
        _ => throw new ArgumentOutOfRangeException(nameof(slot), slot.Kind, null),
    };

    /// <summary>Registers the text styles of all rarities, so that markup can use them.</summary>
    public void DefineTextStyles()
    {
        foreach (var (style, opening) in TextStyleSheet) Markup.DefineStyle(style, opening);
    }

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        foreach (var rarity in Rarities.Where(rarity => TextColor(rarity) is null))
            yield return (nameof(TextStyleSheet), $"Rarity{rarity} must contain a colour");
    }

    /// <summary>Returns the index of a rarity in the colour lists. Items without a rarity use the colours of normal items.</summary>
    private static int IndexOf(RarityType rarity) => rarity switch
    {
        RarityType.Any or RarityType.NoType => 0,
        >= RarityType.Normal and < RarityType.LastElement => (int)rarity,
        _ => throw new ArgumentOutOfRangeException(nameof(rarity), rarity, null),
    };

    /// <summary>Returns the text colour of a rarity, or null if its text style doesn't contain one.</summary>
    private SKColor? TextColor(RarityType rarity)
    {
        string opening = TextStyleSheet.GetValueOrDefault($"Rarity{rarity}", "");
        int from = opening.IndexOf('#');
        int to = opening.IndexOf('>', from + 1);
        return from >= 0 && to > from && SKColor.TryParse(opening[from..to], out var color) ? color : null;
    }
}
