namespace Kelthorn.Shop;

/// <summary>
/// A section of the shop as it stands open. Its settings never change, so what happens with it happens here; a stall lives as long as the game. What it sells is
/// remembered in the profile.
/// </summary>
public class Stall
{
    internal Stall(ShopSection section) => Section = section;

    public ShopSection Section { get; }

    /// <summary>Without lots nobody sees it.</summary>
    public virtual bool HasAnyLots => true;

    /// <summary>As they are at the moment.</summary>
    public virtual IReadOnlyList<ShopLot> GetLots() => [.. ((StaticShopSection)Section).Lots.Where(static lot => lot is not IAPShopLot money || ShopState.Store.Sells(money))];

    internal static Stall Open(ShopSection section) => section is not DynamicShopSection timed ? new(section) : timed.Settings.Record switch
    {
        ResourcesSectionSettings cards => new CardStall(timed, cards),
        CustomizationDustSectionSettings dust => new DustStall(timed, dust),
        CustomizationGemsSectionSettings gems => new GemsStall(timed, gems),
        FreeSectionSettings free => new FreeStall(timed, free),
        ChestSectionSettings chests => new ChestStall(timed, chests),
        var other => throw new InvalidOperationException($"Nobody knows how {other.GetType().Name} are sold."),
    };
}
