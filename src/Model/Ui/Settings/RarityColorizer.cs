using Kelthorn.Content;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Gives things the colour of their rarity.</summary>
public static class RarityColorizer
{
    /// <summary>Images and texts of pages.</summary>
    public static void Colorize(Graphic graphic, RaritySlot slot) => graphic.Color = ColorOf(slot);

    public static void Colorize(SpriteDrawing sprite, RaritySlot slot) => sprite.Color = ColorOf(slot);

    public static void Colorize(Particles particles, RaritySlot slot) => particles.Tint = ColorOf(slot);

    private static SKColor ColorOf(RaritySlot slot) => SettingsProvider.GetRarityColorsSettings().GetColor(slot);
}
