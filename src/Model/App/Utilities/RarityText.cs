using Kelthorn.Rewards;
using Morvek.Common;

namespace Kelthorn.App;

public static class RarityText
{
    /// <summary>In the colour of its rarity, where the text is shown with its tags. The style opens a colour, which is why a colour's end closes it.</summary>
    public static string WrapRarityStyle(this string text, RarityType rarity) =>
        rarity is >= RarityType.Normal and < RarityType.LastElement ? $"<style=Rarity{rarity}>{text}</color>" : throw new UnsupportedValueException(rarity);
}
