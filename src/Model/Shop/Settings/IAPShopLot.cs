using System.Globalization;
using System.Text.Json.Serialization;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>
/// A shop item or bundle that is sold for real money. Its ID is also the product ID in the <see cref="IStore"/>. The shop settings
/// currently don't contain any.
/// </summary>
public sealed record IAPShopLot : ShopLot
{
    /// <summary>Names of the items in a bundle. Used only if <see cref="ShopLot.LotContent"/> is empty.</summary>
    [JsonPropertyName("LotContents")] public IReadOnlyList<string> Names { get => field ?? []; init; }

    [JsonIgnore] public override IReadOnlyList<IRewardItem> Contents =>
        LotContent != "" ? base.Contents : [.. Names.Select(name => LotContents.Find(name)!(Count))];

    /// <summary>Price as a number, to pass to the <see cref="IStore"/>.</summary>
    [JsonIgnore] public float StorePrice => float.Parse(Price, CultureInfo.InvariantCulture);

    /// <summary>
    /// Starts the purchase and always returns null, because the store can complete the purchase later, even after a restart.
    /// <see cref="GrantContent"/> then grants the contents.
    /// </summary>
    public override IReadOnlyList<GrantedReward>? Purchase()
    {
        if (ShopState.Store.Sells(this)) ShopState.Store.Buy(Id, StorePrice);
        return null;
    }

    /// <summary>Grants the contents after the player has paid for them, and returns the rewards.</summary>
    /// <param name="settle">Callback that confirms to the store that the player has received the contents.</param>
    public IReadOnlyList<GrantedReward> GrantContent(Action settle) => Give(settle);

    public override IEnumerable<(string Property, string Problem)> Validate()
    {
        if (LotContent != "" == Names.Count > 0)
            yield return (nameof(Names), "must name the contents if LotContent is empty, and must be empty otherwise");
        foreach (string name in Names.Where(name => LotContents.Find(name) is null)) yield return (nameof(Names), $"the game has no {name}");
        if (Currency != "") yield return (nameof(Currency), "must be empty for a lot that is sold for real money");
        if (!float.TryParse(Price, CultureInfo.InvariantCulture, out _))
            yield return (nameof(Price), "must be a number");
    }
}
