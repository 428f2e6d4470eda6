using System.Numerics;
using Kelthorn.Content;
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

    private readonly PageMaker make;
    private readonly CustomizeScreen screen;
    private readonly RectTransform shelf;
    private readonly ItemCard card;
    private readonly Dictionary<CustomizeItemType, VirtualizedList> lists = [];
    private readonly List<IconPanel> panels = [];
    private VirtualizedList list = null!;
    private CustomizeItemType kind;
    private List<CustomizationItemData> items = [];

    private CustomizeWindow(PageMaker make, CustomizeScreen screen, RectTransform shelf, ItemCard card) =>
        (this.make, this.screen, this.shelf, this.card) = (make, screen, shelf, card);

    /// <summary>The player has pressed something.</summary>
    public event Action<IconPanel>? Picked;

    /// <summary>What the card describes; without it the card says what lies here.</summary>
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
    /// <param name="chosen">The number of what is described first, the first thing if none has it; null for nothing.</param>
    public void Show(CustomizeItemType kind, int? chosen)
    {
        this.kind = kind;
        list = GetList(kind);
        foreach (var other in lists.Values) other.Object.SetActive(other == list);
        var settings = CustomizationItemSettings.Of(kind);
        var left = settings.GetItems().ToList();
        List<(string Heading, int Count)> groups = [];
        items = [];
        AddGroup("lbl_group_owned", static item => item.IsOwned());
        foreach (var (heading, numbers) in settings.Groups) AddGroup(heading, item => numbers.Contains(item.BaseType));
        AddGroup(settings.LocalizeIDNoGroupItem, static _ => true);
        Chosen = chosen is null ? null : items.Find(item => item.BaseType == chosen) ?? items[0];
        list.ShowGroups(groups);
        list.JumpTo(Chosen is null ? 0 : items.IndexOf(Chosen));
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
    public void Choose(CustomizationItemData? item)
    {
        Chosen = item;
        Refresh();
    }

    /// <summary>For the tutorial: brings something into sight.</summary>
    public void ScrollToItem(int item) => list.JumpTo(Math.Max(0, items.FindIndex(it => it.BaseType == item)));

    /// <summary>For the tutorial, which points there: where something lies that can be seen now.</summary>
    public IconPanel? GetIconPanel(int item) => panels.Find(panel => panel.IsAlive() && panel.IsRunning && panel.Item?.BaseType == item);

    /// <summary>For the tutorial: the list stands still.</summary>
    internal void SetScrolling(bool on)
    {
        foreach (var any in lists.Values) any.Scroll.Enabled = on;
    }

    /// <summary>What is worn shares one; stickers, moods and phrases can be taken from theirs.</summary>
    private VirtualizedList GetList(CustomizeItemType kind)
    {
        var key = kind is CustomizeItemType.Sticker or CustomizeItemType.Emoji or CustomizeItemType.Phrase ? kind : CustomizeItemType.Hat;
        if (lists.TryGetValue(key, out var made)) return made;
        var (size, gaps) = key == CustomizeItemType.Phrase ? (new Vector2(262, 84), new Vector2(16, 12)) : (new(SlotSize), new(14, 24));
        return lists[key] = VirtualizedList.Build(shelf, size, gaps, AddPanel, parent => make.Paper.Text(parent, "", 28, make.World.Tone(1)));

        Action<int> AddPanel(RectTransform place)
        {
            var face = key == CustomizeItemType.Phrase ? PhraseFace.Build(make, place) : PictureFace.Build(make, place);
            var scroll = lists[key].Scroll;
            var panel = place.Object.Add(key switch
            {
                CustomizeItemType.Hat => new IconPanel(face),
                CustomizeItemType.Sticker => new StickerIconPanel(face, scroll, screen),
                _ => new SayingIconPanel(face, scroll, screen),
            });
            panel.Clicked += clicked => Picked?.Invoke(clicked);
            panels.Add(panel);
            return number => panel.Show(items[number], Chosen);
        }
    }

    private void Refresh()
    {
        card.Show(Chosen, Localization.Get(SettingsProvider.GetGenericCustomizationSettings().KindNames[kind]));
        panels.RemoveAll(static panel => !panel.IsAlive());
        foreach (var panel in panels) panel.Refresh(Chosen);
    }
}
