using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.App;

public static class RarityText
{
    /// <summary>
    /// Adds markup that shows the text in the colour of the given rarity. The rarity's text style only opens a colour tag, so this method
    /// adds the closing tag.
    /// </summary>
    public static string WrapRarityStyle(this string text, RarityType rarity) =>
        rarity is >= RarityType.Normal and < RarityType.LastElement ? $"<style=Rarity{rarity}>{text}</color>" : throw new UnsupportedValueException(rarity);
}
