using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// The shelf of the wardrobe: all things of a kind, and above them a card that describes the chosen one. What the player owns comes first; the rest stands below the
/// headings of the settings.
/// </summary>
public sealed class CustomizeWindow : UIScript
{
    private const float Top = 136, Gap = 12, Width = 588, CardHeight = 136, SlotSize = 124;

    private readonly ItemCard card;
    private readonly LongList list;
    private readonly CustomizeScreen screen;
    private readonly List<ItemSlot> slots = [];
    private readonly List<StickerIconPanel> stickers = [];
    private List<CustomizationItemData> items = [];

    private CustomizeWindow(PageMaker make, CustomizeScreen screen, RectTransform shelf, ItemCard card)
    {
        (this.screen, this.card) = (screen, card);
        list = LongList.Build(shelf, new(SlotSize), new(14, 24), place => AddSlot(make, place), parent => make.Paper.Text(parent, "", 28, make.World.Tone(1)));
    }

    /// <summary>The player has pressed something.</summary>
    public event Action<CustomizationItemData>? Picked;

    /// <summary>What the card describes.</summary>
    public CustomizationItemData? Chosen { get; private set; }

    /// <summary>It stands at the right edge, as high as there is room, and runs out of the picture at its foot.</summary>
    public static CustomizeWindow Build(PageMaker make, CustomizeScreen screen, RectTransform page)
    {
        var side = new SceneObject("Things", page).Rect;
        (side.AnchorMin, side.AnchorMax) = (new(1, 0), new(1, 1));
        (side.OffsetMin, side.OffsetMax) = (new(-Style.Side - Width, 0), new(-Style.Side, -Top));
        var shelf = make.Paper.Paint(side, "Shelf", static (p, s) => p.Fill(p.World.Tone(7.4f).WithAlpha(215), Shape.Box(0, 0, s.X, s.Y + 30, 26)), "shelf");
        shelf.Rect.Stretch(top: CardHeight + Gap + Style.Strip);
        return side.Object.Add(new CustomizeWindow(make, screen, shelf.Rect, ItemCard.Build(make, side, CardHeight)));
    }

    /// <summary>Shows another kind.</summary>
    /// <param name="chosen">The number of what is described first; the first thing if none has it.</param>
    public void Show(CustomizeItemType kind, int chosen)
    {
        var settings = CustomizationItemSettings.Of(kind);
        var left = settings.GetItems().ToList();
        List<(string Heading, int Count)> groups = [];
        items = [];
        AddGroup("lbl_shop_purchased", static item => item.IsOwned());
        foreach (var (heading, numbers) in settings.Groups) AddGroup(heading, item => numbers.Contains(item.BaseType));
        AddGroup(settings.LocalizeIDNoGroupItem, static _ => true);
        Chosen = items.Find(item => item.BaseType == chosen) ?? items[0];
        list.ShowGroups(groups);
        list.JumpTo(items.IndexOf(Chosen));
        Refresh();

        void AddGroup(string heading, Predicate<CustomizationItemData> belongs)
        {
            var group = left.FindAll(belongs);
            left.RemoveAll(belongs);
            items.AddRange(group);
            groups.Add((Localization.Get(heading), group.Count));
        }
    }

    /// <summary>Describes something else.</summary>
    public void Choose(CustomizationItemData item)
    {
        Chosen = item;
        Refresh();
    }

    /// <summary>For the tutorial: brings something into sight.</summary>
    public void ScrollToItem(int item) => list.JumpTo(Math.Max(0, items.FindIndex(it => it.BaseType == item)));

    /// <summary>For the tutorial, which points there: where a sticker lies that can be seen now.</summary>
    public StickerIconPanel? GetIconPanel(int sticker) => stickers.Find(panel => panel.IsAlive() && panel.IsRunning && panel.Sticker?.BaseType == sticker);

    /// <summary>For the tutorial: the list stands still.</summary>
    internal void SetScrolling(bool on) => list.Scroll.Enabled = on;

    private Action<int> AddSlot(PageMaker make, RectTransform place)
    {
        var slot = ItemSlot.Build(make, place);
        slot.Clicked += item => Picked?.Invoke(item);
        slots.Add(slot);
        var sticker = place.Object.Add(new StickerIconPanel(list.Scroll, screen));
        stickers.Add(sticker);
        return number =>
        {
            slot.Show(items[number], Chosen, CustomizeScreen.Look);
            sticker.Sticker = items[number] as StickerData;
            sticker.Enabled = sticker.Sticker is not null;
        };
    }

    private void Refresh()
    {
        card.Show(Chosen);
        slots.RemoveAll(static slot => !slot.IsAlive());
        foreach (var slot in slots) slot.Refresh(Chosen, CustomizeScreen.Look);
    }
}
