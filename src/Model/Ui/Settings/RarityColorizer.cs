using Kelthorn.Content;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Ui;

/// <summary>Applies rarity colours to images, texts, sprites and particles.</summary>
public static class RarityColorizer
{
    public static void Colorize(Graphic graphic, RaritySlot slot) => graphic.Color = ColorOf(slot);

    public static void Colorize(SpriteDrawing sprite, RaritySlot slot) => sprite.Color = ColorOf(slot);

    public static void Colorize(Particles particles, RaritySlot slot) => particles.Tint = ColorOf(slot);

    private static SKColor ColorOf(RaritySlot slot) => SettingsProvider.GetRarityColorsSettings().GetColor(slot);
}
