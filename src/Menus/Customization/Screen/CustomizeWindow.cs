using System.Numerics;
using Kelthorn.Content;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Texts;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Customization;

/// <summary>
/// The wardrobe's item list, below a card that describes the selected item. Items that the player owns come first. The others are grouped
/// as defined in the <see cref="CustomizationItemSettings"/>.
/// </summary>
public sealed class CustomizeWindow : UIScript
{
    private const float Top = 136, Gap = 12, Width = 588, CardHeight = 136, SlotSize = 124;

    private readonly PageMaker make;
    private readonly CustomizeScreen screen;
    private readonly RectTransform listArea;
    private readonly ItemCard card;
    private readonly Dictionary<CustomizeItemType, VirtualizedList> lists = [];
    private readonly List<IconPanel> panels = [];
    private VirtualizedList list = null!;
    private CustomizeItemType kind;
    private List<CustomizationItemData> items = [];

    private CustomizeWindow(PageMaker make, CustomizeScreen screen, RectTransform listArea, ItemCard card) =>
        (this.make, this.screen, this.listArea, this.card) = (make, screen, listArea, card);

    /// <summary>Raised when the player clicks an item in the list.</summary>
    public event Action<IconPanel>? Picked;

    /// <summary>The selected item, described on the card. If null, the card shows the name of the item kind instead.</summary>
    public CustomizationItemData? ChosenItem { get; private set; }

    /// <summary>Creates the item list and its card along the right edge of the page.</summary>
    public static CustomizeWindow Build(PageMaker make, CustomizeScreen screen, RectTransform page)
    {
        var side = new SceneObject("Things", page).Rect;
        (side.AnchorMin, side.AnchorMax) = (new(1, 0), new(1, 1));
        (side.OffsetMin, side.OffsetMax) = (new(-Style.SideMargin - Width, 0), new(-Style.SideMargin, -Top));
        var background = make.Paper.Paint(
            side, "Shelf", static (p, s) => p.Fill(p.World.Tone(7.4f).WithAlpha(215), Shape.Box(0, 0, s.X, s.Y + 30, 26)), "shelf");
        background.Rect.Stretch(top: CardHeight + Gap + Style.StripHeight);
        return side.Object.Add(new CustomizeWindow(make, screen, background.Rect, ItemCard.Build(make, side, CardHeight)));
    }

    /// <summary>Lists all items of the given kind, then selects one and scrolls to it.</summary>
    /// <param name="kind">The item kind to list.</param>
    /// <param name="chosenId">
    /// ID of the item to select. If no item has this ID, the first one is selected. Pass null to select none.
    /// </param>
    public void Show(CustomizeItemType kind, int? chosenId)
    {
        this.kind = kind;
        list = GetList(kind);
        foreach (var other in lists.Values) other.Object.SetActive(other == list);

        var settings = CustomizationItemSettings.Of(kind);
        var remaining = settings.GetItems().ToList();
        List<(string Heading, int Count)> groups = [];
        items = [];
        AddGroup("lbl_group_owned", static item => item.IsOwned());
        foreach (var (heading, ids) in settings.Groups) AddGroup(heading, item => ids.Contains(item.BaseType));
        AddGroup(settings.LocalizeIDNoGroupItem, static _ => true);

        ChosenItem = chosenId is null ? null : items.Find(item => item.BaseType == chosenId) ?? items[0];
        list.ShowGroups(groups);
        list.JumpTo(ChosenItem is null ? 0 : items.IndexOf(ChosenItem));
        Refresh();

        void AddGroup(string heading, Predicate<CustomizationItemData> belongs)
        {
            var group = remaining.FindAll(belongs);
            remaining.RemoveAll(belongs);
            items.AddRange(group);
            groups.Add((Localization.Get(heading), group.Count));
        }
    }

    /// <summary>Selects an item, highlights it in the list and describes it on the card. Pass null to clear the selection.</summary>
    public void Choose(CustomizationItemData? item)
    {
        ChosenItem = item;
        Refresh();
    }

    /// <summary>Scrolls to the item with the given ID. Used by the tutorial.</summary>
    public void ScrollToItem(int itemId) => list.JumpTo(Math.Max(0, items.FindIndex(it => it.BaseType == itemId)));

    /// <summary>
    /// Returns the panel of the item with the given ID, or null if the item is scrolled out of view. Used by the tutorial.
    /// </summary>
    public IconPanel? GetIconPanel(int itemId) => panels.Find(panel => panel.IsAlive() && panel.IsRunning && panel.Item?.BaseType == itemId);

    /// <summary>Enables or disables scrolling. Used by the tutorial.</summary>
    internal void SetScrolling(bool isEnabled)
    {
        foreach (var itemList in lists.Values) itemList.Scroll.Enabled = isEnabled;
    }

    /// <summary>
    /// Returns the list for the given item kind, creating it on first use. Stickers, emojis and phrases have their own lists because their
    /// items can be dragged. All other kinds share one.
    /// </summary>
    private VirtualizedList GetList(CustomizeItemType kind)
    {
        var key = kind is CustomizeItemType.Sticker or CustomizeItemType.Emoji or CustomizeItemType.Phrase ? kind : CustomizeItemType.Hat;
        if (lists.TryGetValue(key, out var existing)) return existing;

        bool isPhraseList = key == CustomizeItemType.Phrase;
        var cellSize = isPhraseList ? new Vector2(262, 84) : new(SlotSize);
        var spacing = isPhraseList ? new Vector2(16, 12) : new(14, 24);
        return lists[key] = VirtualizedList.Build(listArea, cellSize, spacing, AddPanel, parent => make.Paper.Text(parent, "", 28, make.World.Tone(1)));

        Action<int> AddPanel(RectTransform cell)
        {
            var face = isPhraseList ? PhraseFace.Build(make, cell) : PictureFace.Build(make, cell);
            var scroll = lists[key].Scroll;
            var panel = cell.Object.Add(key switch
            {
                CustomizeItemType.Hat => new IconPanel(face),
                CustomizeItemType.Sticker => new StickerIconPanel(face, scroll, screen),
                _ => new ChatIconPanel(face, scroll, screen),
            });
            panel.Clicked += clicked => Picked?.Invoke(clicked);
            panels.Add(panel);
            return index => panel.Show(items[index], ChosenItem);
        }
    }

    private void Refresh()
    {
        card.Show(ChosenItem, Localization.Get(SettingsProvider.GetGenericCustomizationSettings().KindNames[kind]));
        panels.RemoveAll(static panel => !panel.IsAlive());
        foreach (var panel in panels) panel.Refresh(ChosenItem);
    }
}
