using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.App;

public static class RarityText
{
    /// <summary>
    /// Wraps the text in markup for the text colour of a rarity. The rarity's text style opens a colour tag, so a closing colour tag is
    /// added at the end.
    /// </summary>
    public static string WrapRarityStyle(this string text, RarityType rarity) =>
        rarity is >= RarityType.Normal and < RarityType.LastElement ? $"<style=Rarity{rarity}>{text}</color>" : throw new UnsupportedValueException(rarity);
}
