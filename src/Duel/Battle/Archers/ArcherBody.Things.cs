using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Battle;

// Clothes, bow and shield.
public sealed partial class ArcherBody
{
    /// <summary>
    /// How long the bow takes to get from the archer's back to their hand, in seconds. It arrives when the arm is stretched out, because it
    /// is then drawn in front of the body instead of behind it.
    /// </summary>
    private const float TakeBowTime = 0.2f;

    private ArcherShield? shield;

    public ArcherHat? Hat { get; private set; }

    public ArcherGlasses? Glasses { get; private set; }

    public ArcherBeard? Beard { get; private set; }

    public FlagstuffController Flag { get; private set; } = null!;

    /// <summary>The archer's shield, whether raised or dropped. Null if there is none or it is broken.</summary>
    public ArcherShield? Shield => shield.Alive();

    public bool IsBowOnBack { get; private set; }

    private IEnumerable<ArcherCustomizationItem> WornItems => new ArcherCustomizationItem?[] { Hat, Glasses, Beard }.OfType<ArcherCustomizationItem>();

    /// <summary>Moves the bow to the archer's back or into their hand.</summary>
    /// <param name="withShield">Whether the archer is holding a shield and has to carry the bow on their back.</param>
    public void PlaceBow(bool withShield)
    {
        IsBowOnBack = withShield;
        Bow.Transform.SetParent(withShield ? Stuff.BowPoint : Stuff.BowHand, keepWorld: false);
    }

    /// <summary>Gives the archer a new shield if they don't have one. Used when the training dummy is revived.</summary>
    public void RestoreShield()
    {
        if (Shield is not null) return;
        shield = ArcherShield.Create(ShieldSize.Medium, Archer);
        PlaceBow(withShield: true);
    }

    /// <summary>Knocks off the archer's hat, glasses and beard, if they can fall off.</summary>
    /// <returns>Whether anything fell off.</returns>
    public bool DropItems()
    {
        bool hasDropped = false;
        foreach (var item in WornItems) hasDropped |= item.Drop();
        if (hasDropped) ShowClothes();
        return hasDropped;
    }

    /// <summary>Puts everything that fell off back on the archer's head.</summary>
    public void ReturnItemsToHead()
    {
        foreach (var item in WornItems) item.ReturnToHead();
        ShowClothes();
    }

    public void SetFlagVisible(bool visible) => Flag.Object.SetActive(visible);

    internal void DropShieldNextFrame() => Shield?.SetActive(false, true, ArcherShield.DefaultForce);

    private void Equip()
    {
        if (Archer.ShieldSize != ShieldSize.None) shield = ArcherShield.Create(Archer.ShieldSize, Archer);
        holdsUpShield = shield is not null;
        PlaceBow(withShield: shield is not null);
        DressUp();
        Look.Bow.Prepare(Figure.Wispling.Outfit.Bow);
    }

    private void DressUp()
    {
        string[] names = [$"{Archer.HatType}", $"{Archer.GlassesType}", $"{Archer.BeardType}"];
        var outfit = Outfit.Of([.. names.Where(Items.All.ContainsKey)]);
        if (outfit.Hat is not null) Hat = ArcherHat.Create(Archer.HatType, Stuff);
        if (outfit.Beard is not null) Beard = ArcherBeard.Create(Archer.BeardType, Stuff);
        if (outfit.Glasses is not null) Glasses = ArcherGlasses.Create(Archer.GlassesType, Stuff);
        ShowClothes();
    }

    private void ShowClothes() =>
        Figure.Wispling.Outfit = Outfit.Of(
        [
            Items.All[Bow.Type.ToString()],
            .. WornItems.Where(static item => !item.IsDropped).Select(static item => item.Picture),
        ]);

    /// <summary>
    /// Updates the arrow, shield and bow that are drawn with the archer's figure. The figure draws them itself, so that its arms overlap
    /// them correctly.
    /// </summary>
    private void ShowHeldItems()
    {
        var figure = Figure.Wispling;
        figure.ArrowInHand = ArrowFactory.CurrentArrow is { } arrow ? (ArrowKind)arrow.ArrowType : null;
        figure.ArrowFill = ArrowFactory.CurrentArrow?.Object.Get<ArcArrowDamage>()?.Fill ?? 0;
        (figure.Shield, figure.ShieldAilments) = Shield is { IsInHand: true } held ? (held.Picture, held.Ailments) : (null, null);

        figure.BowOnBack = IsBowOnBack
            ? Math.Min(1, figure.BowOnBack + Time.Delta / ArcherShield.RaiseTime)
            : Math.Max(0, figure.BowOnBack - Time.Delta / TakeBowTime);
    }
}
