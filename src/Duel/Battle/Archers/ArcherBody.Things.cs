using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Battle;

// What he wears and holds.
public sealed partial class ArcherBody
{
    private ArcherShield? shield;

    public ArcherHat? Hat { get; private set; }

    public ArcherGlasses? Glasses { get; private set; }

    public ArcherBeard? Beard { get; private set; }

    public FlagstuffController Flag { get; private set; } = null!;

    /// <summary>Also while it lies on the ground.</summary>
    public ArcherShield? Shield => shield.Alive();

    public bool IsBowOnBack { get; private set; }

    private IEnumerable<ArcherCustomizationItem> Worn => new ArcherCustomizationItem?[] { Hat, Glasses, Beard }.OfType<ArcherCustomizationItem>();

    /// <summary>The bow goes to his back, or into his hand.</summary>
    public void PlaceBow(bool withShield)
    {
        IsBowOnBack = withShield;
        Bow.Transform.SetParent(withShield ? Stuff.BowPoint : Stuff.BowHand, keepWorld: false);
    }

    /// <summary>The training doll has a new one after each fall.</summary>
    public void RestoreShield()
    {
        if (Shield is not null) return;
        shield = ArcherShield.Create(ShieldSize.Medium, Archer);
        PlaceBow(withShield: true);
    }

    /// <summary>Whatever can fall off his head does.</summary>
    /// <returns>Whether anything has.</returns>
    public bool DropItems()
    {
        bool hasDropped = false;
        foreach (var item in Worn) hasDropped |= item.Drop();
        if (hasDropped) ShowClothes();
        return hasDropped;
    }

    /// <summary>What has fallen off his head is there again.</summary>
    public void ReturnItemsToHead()
    {
        foreach (var item in Worn) item.ReturnToHead();
        ShowClothes();
    }

    public void SetFlagVisible(bool visible) => Flag.Object.SetActive(visible);

    /// <summary>He lets go of his shield a moment after he was hit.</summary>
    internal void DropShieldSoon() => Shield?.SetActive(false, true, ArcherShield.DefaultForce);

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
        var seen = Outfit.Of([.. names.Where(Items.All.ContainsKey)]);
        if (seen.Hat is not null) Hat = ArcherHat.Create(Archer.HatType, Stuff);
        if (seen.Beard is not null) Beard = ArcherBeard.Create(Archer.BeardType, Stuff);
        if (seen.Glasses is not null) Glasses = ArcherGlasses.Create(Archer.GlassesType, Stuff);
        ShowClothes();
    }

    private void ShowClothes() =>
        Figure.Wispling.Outfit = Outfit.Of([Items.All[Bow.Type.ToString()], .. Worn.Where(static item => !item.IsDropped).Select(static item => item.Picture)]);

    /// <summary>What he holds is drawn with him, between his arms.</summary>
    private void ShowThings()
    {
        var figure = Figure.Wispling;
        figure.InHand = ArrowFactory.CurrentArrow is { } arrow ? (ArrowKind)arrow.ArrowType : null;
        figure.ArrowFill = ArrowFactory.CurrentArrow?.Object.Get<ArcArrowDamage>()?.Fill ?? 0;
        (figure.Shield, figure.ShieldAilments) = Shield is { IsRaised: true } held ? (held.Picture, held.Ailments) : (null, null);
        figure.IsBowOnBack = IsBowOnBack;
    }
}
