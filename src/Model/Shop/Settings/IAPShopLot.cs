using System.Globalization;
using System.Text.Json.Serialization;
using Kelthorn.Rewards;

namespace Kelthorn.Shop;

/// <summary>A lot for money: its name is that of a product, its price what the <see cref="IStore"/> makes of it. The game itself has none.</summary>
public sealed record IAPShopLot : ShopLot
{
    /// <summary>Several things, if <see cref="ShopLot.LotContent"/> is empty.</summary>
    [JsonPropertyName("LotContents")] public IReadOnlyList<string> Names { get => field ?? []; init; }

    [JsonIgnore] public override IReadOnlyList<IRewardItem> Contents => LotContent != "" ? base.Contents : [.. Names.Select(name => LotContents.Find(name)!(Count))];

    [JsonIgnore] public float Money => float.Parse(Price, CultureInfo.InvariantCulture);

    /// <summary>Only begins: the store answers when it likes, maybe after a restart.</summary>
    public override IReadOnlyList<GrantedReward>? Purchase()
    {
        if (ShopState.Store.Sells(this)) ShopState.Store.Buy(Id, Money);
        return null;
    }

    /// <summary>The store has been paid.</summary>
    /// <param name="settle">Tells it that the things are given.</param>
    public IReadOnlyList<GrantedReward> GrantContent(Action settle) => Give(settle);

    public override IEnumerable<(string Property, string Problem)> Validate()
    {
        if (LotContent != "" == Names.Count > 0) yield return (nameof(Names), "either this or LotContent has to say what it holds");
        foreach (string name in Names.Where(name => LotContents.Find(name) is null)) yield return (nameof(Names), $"the game has no {name}");
        if (Currency != "") yield return (nameof(Currency), "has to be empty for money");
        if (!float.TryParse(Price, CultureInfo.InvariantCulture, out _)) yield return (nameof(Price), "is no price");
    }
}
