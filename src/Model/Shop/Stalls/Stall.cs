namespace Kelthorn.Shop;

/// <summary>
/// A shop section together with the items that it currently sells. Stalls exist for as long as the game runs. Items that change are stored
/// in the profile.
/// </summary>
public class Stall
{
    internal Stall(ShopSection section) => Section = section;

    public ShopSection Section { get; }

    /// <summary>Whether the section has any items. The shop hides empty sections.</summary>
    public virtual bool HasAnyLots => true;

    /// <summary>Returns the current items, except for those that the <see cref="ShopState.Store"/> doesn't sell.</summary>
    public virtual IReadOnlyList<ShopLot> GetLots() =>
        [.. ((StaticShopSection)Section).Lots.Where(static lot => lot is not IAPShopLot money || ShopState.Store.Sells(money))];

    /// <summary>Creates a stall of the type that matches the section.</summary>
    internal static Stall Create(ShopSection section)
    {
        if (section is not DynamicShopSection timed) return new(section);
        return timed.Settings.Record switch
        {
            ResourcesSectionSettings cards => new CardStall(timed, cards),
            CustomizationDustSectionSettings dust => new DustStall(timed, dust),
            CustomizationGemsSectionSettings gems => new GemsStall(timed, gems),
            FreeSectionSettings free => new FreeStall(timed, free),
            ChestSectionSettings chests => new ChestStall(timed, chests),
            var other => throw new InvalidOperationException($"There is no stall for {other.GetType().Name}."),
        };
    }
}
