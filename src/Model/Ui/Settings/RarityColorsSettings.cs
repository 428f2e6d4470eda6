using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Rewards;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>The colours of rarity, each list from normal to legendary.</summary>
public sealed record RarityColorsSettings : SettingsRecord, IChecked
{
    [JsonPropertyName("_base"), Length(4, 4)] public required IReadOnlyList<SKColor> Base { get; init; }
    [JsonPropertyName("_frames"), Length(4, 4)] public required IReadOnlyList<SKColor> Frames { get; init; }
    [JsonPropertyName("_lights"), Length(4, 4)] public required IReadOnlyList<SKColor> Lights { get; init; }
    [JsonPropertyName("_particles"), Length(4, 4)] public required IReadOnlyList<SKColor> Particles { get; init; }
    [JsonPropertyName("_uiHeaders"), Length(4, 4)] public required IReadOnlyList<SKColor> UiHeaders { get; init; }

    /// <summary>What the text styles RarityNormal to RarityLegendary open with: a colour and whatever else.</summary>
    [JsonPropertyName("_textStyleSheet")] public required IReadOnlyDictionary<string, string> TextStyleSheet { get; init; }

    public SKColor GetColor(RaritySlot slot) => slot.Kind switch
    {
        RarityColorKind.Base => Base[IndexOf(slot.Rarity)],
        RarityColorKind.Texts => TextColor((RarityType)IndexOf(slot.Rarity)) ?? SKColors.White,
        RarityColorKind.LightEffects => Lights[IndexOf(slot.Rarity)],
        RarityColorKind.Frames => Frames[IndexOf(slot.Rarity)],
        RarityColorKind.Particles => Particles[IndexOf(slot.Rarity)],
        RarityColorKind.UIHeaders => UiHeaders[IndexOf(slot.Rarity)],
        _ => throw new ArgumentOutOfRangeException(nameof(slot), slot.Kind, null),
    };

    /// <summary>From now on texts can use the styles.</summary>
    public void DefineTextStyles()
    {
        foreach (var (style, opening) in TextStyleSheet) Markup.Define(style, opening);
    }

    public IEnumerable<(string Property, string Problem)> Problems()
    {
        for (var rarity = RarityType.Normal; rarity < RarityType.LastElement; rarity++)
        {
            if (TextColor(rarity) is null) yield return (nameof(TextStyleSheet), $"Rarity{rarity} doesn't open with a colour");
        }
    }

    /// <summary>What has no rarity looks like the normal.</summary>
    private static int IndexOf(RarityType rarity) => rarity switch
    {
        RarityType.Any or RarityType.NoType => 0,
        >= RarityType.Normal and < RarityType.LastElement => (int)rarity,
        _ => throw new ArgumentOutOfRangeException(nameof(rarity), rarity, null),
    };

    private SKColor? TextColor(RarityType rarity)
    {
        string opening = TextStyleSheet.GetValueOrDefault($"Rarity{rarity}", "");
        int from = opening.IndexOf('#'), to = opening.IndexOf('>', from + 1);
        return from >= 0 && to > from && SKColor.TryParse(opening[from..to], out var color) ? color : null;
    }
}
