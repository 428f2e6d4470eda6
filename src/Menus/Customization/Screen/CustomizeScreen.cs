using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Menus;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Tamsel.UI;

namespace Kelthorn.Customization;

/// <summary>
/// The wardrobe: the archer, and beside him all that he could wear. He puts on at once what is picked; what the player doesn't own he only tries on.
/// </summary>
public sealed class CustomizeScreen : UiScreen, IDraggable
{
    public const string PageName = "CustomizeScreen";

    /// <summary>What it has tabs for, from the top.</summary>
    public static readonly IReadOnlyList<CustomizeItemType> Kinds = [CustomizeItemType.Hat, CustomizeItemType.Glasses, CustomizeItemType.Beard, CustomizeItemType.Bow];

    private const int HeadPose = 4, BowPose = 5;
    private const float PoseSeconds = 0.36f, TurnSeconds = 0.2f;

    /// <summary>For each unit that he is dragged.</summary>
    private const float TurnDegrees = -0.5f;

    private const float Top = 136, Gap = 12, ShelfWidth = 588, CardHeight = 136, SlotSize = 124;

    private readonly IReadOnlyList<PictureTab> tabs;
    private readonly ItemCard card;
    private readonly LongList list;
    private readonly List<ItemSlot> slots = [];
    private IReadOnlyList<CustomizationItemData> items = [];
    private CustomizationItemData? chosen;
    private CustomizeItemType kind = Kinds[0];

    private CustomizeScreen(PageMaker make, RectTransform shelf, ItemCard card, IReadOnlyList<PictureTab> tabs)
    {
        (this.card, this.tabs) = (card, tabs);
        list = LongList.Build(shelf, new(SlotSize), new(14, 24), place => AddSlot(make, place));
        foreach (var (own, tab) in Kinds.Zip(tabs))
        {
            tab.Clicked += () =>
            {
                if (own != kind) ShowKind(own);
            };
        }
    }

    public override string ScreenName => PageName;

    private static FullCustomization Look => ProfileManager.Profile.CustomizationProfile.currentCustomization;

    public static void Build(PageMaker make, UiController pages)
    {
        var page = PageMaker.Screen(pages, PageName);
        page.Object.Add<HitArea>();
        make.TopBar(page, "lbl_wardrobe", Leave);

        // The window at the right edge, as high as there is room; the list runs out of the picture at its foot.
        var side = new SceneObject("Things", page).Rect;
        (side.AnchorMin, side.AnchorMax) = (new(1, 0), new(1, 1));
        (side.OffsetMin, side.OffsetMax) = (new(-Style.Side - ShelfWidth, 0), new(-Style.Side, -Top));
        var shelf = make.Paper.Paint(side, "Shelf", static (p, s) => p.Fill(p.World.Tone(7.4f).WithAlpha(215), Shape.Box(0, 0, s.X, s.Y + 30, 26)), "shelf");
        shelf.Rect.Stretch(top: CardHeight + Gap + Style.Strip);
        var card = ItemCard.Build(make, side, CardHeight);
        var icons = SettingsProvider.GetGenericCustomizationSettings().CustomizationIcons;
        PictureTab[] tabs = [.. Kinds.Select((kind, i) => PictureTab.Build(make, side, $"{kind}", icons[kind], -PictureTab.Size - PictureTab.Shift - Gap, i * PictureTab.Step))];
        for (int i = 0; i < tabs.Length; i++) UIBadge.Build(make, tabs[i].Object.Rect, BadgesManager.Of(Kinds[i]), corner: 0);
        page.Object.Add(new CustomizeScreen(make, shelf.Rect, card, tabs));
    }

    public override void OnOpen()
    {
        UIBackground.I.SetBackground(BackgroundKind.Camp);
        ArcherMenuModel.I.SetVisible(true);
        ArcherMenuModel.I.SetPoseImmediately(ArcherMenuModel.Home);
        base.OnOpen();
        ShowKind(kind);                                     // also if it was open already
    }

    public override void OnClose()
    {
        base.OnClose();
        ArcherMenuModel.I.SetVisible(false);
    }

    /// <summary>Who is dragged turns about himself.</summary>
    public void OnDrag(PointerEvent pointer) => ArcherMenuModel.I.Rotate(TurnDegrees * pointer.CanvasDelta.X);

    public void OnEndDrag(PointerEvent pointer) => ArcherMenuModel.I.EndRotation(TurnSeconds);

    protected override void OnEnabled() => ShowKind(kind);

    /// <summary>He keeps on what is his.</summary>
    protected override void OnDisabled()
    {
        if (ArcherMenuModel.Exists) ArcherMenuModel.I.DressAsPlayer();
    }

    private static void Leave()
    {
        ArcherMenuModel.I.DressAsPlayer();
        ArcherMenuModel.I.ChangePose(ArcherMenuModel.Home, PoseSeconds);
        UiController.Close(PageName);
        UiController.Open(BottomMainUI.PageName);
    }

    /// <summary>What the player owns comes first.</summary>
    private void ShowKind(CustomizeItemType shown)
    {
        kind = shown;
        items = [.. CustomizationItemSettings.Of(kind).GetItems().OrderByDescending(static item => item.IsOwned())];
        chosen = items.FirstOrDefault(item => item.BaseType == Look.GetWorn(kind));
        ArcherMenuModel.I.DressAsPlayer();
        ArcherMenuModel.I.ChangePose(kind == CustomizeItemType.Bow ? BowPose : HeadPose, PoseSeconds);
        list.Count = items.Count;
        list.JumpTo(chosen is null ? 0 : items.ToList().IndexOf(chosen));
        Refresh();
    }

    private Action<int> AddSlot(PageMaker make, RectTransform place)
    {
        var slot = ItemSlot.Build(make, place);
        slot.Clicked += PutOn;
        slots.Add(slot);
        return item => slot.Show(items[item], chosen, Look);
    }

    private void PutOn(CustomizationItemData item)
    {
        chosen = item;
        item.BaseState!.Seen = true;
        if (item.IsOwned())
        {
            Look.SetupByCustomizeType(kind, item.BaseType);
            ProfileManager.NotifyCustomizationChanged();
        }
        else ArcherMenuModel.I.Wear(Look.With(kind, item.BaseType));
        Refresh();
    }

    private void Refresh()
    {
        card.Show(chosen);
        for (int i = 0; i < Kinds.Count; i++) tabs[i].SetChosen(Kinds[i] == kind);
        slots.RemoveAll(static slot => !slot.IsAlive());
        foreach (var slot in slots) slot.Refresh(chosen, Look);
    }
}
