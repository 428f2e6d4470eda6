using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.App;

public static class RarityText
{
    /// <summary>
    /// Wraps a text in markup that shows it in the colour of a rarity. The style contains an opening colour tag, which is closed here.
    /// </summary>
    public static string WrapRarityStyle(this string text, RarityType rarity) =>
        rarity is >= RarityType.Normal and < RarityType.LastElement ? $"<style=Rarity{rarity}>{text}</color>" : throw new UnsupportedValueException(rarity);
}
