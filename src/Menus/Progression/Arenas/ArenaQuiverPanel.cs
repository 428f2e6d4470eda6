using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Profile;
using Kelthorn.Ui;
using Morvek.Common;
using Tamsel.UI;

namespace Kelthorn.Progression;

/// <summary>Shows the arrows in the player's quiver. Clicking a slot opens the quiver page.</summary>
public sealed class ArenaQuiverPanel : Script
{
    private const float SlotSize = 92, Gap = 12;

    private static readonly QuiverSlotType[] kinds = [QuiverSlotType.Normal, QuiverSlotType.Rare, QuiverSlotType.Epic];

    private readonly Slot plainSlot;
    private readonly IReadOnlyList<Slot> slots;

    private ArenaQuiverPanel(Slot plainSlot, IReadOnlyList<Slot> slots)
    {
        (this.plainSlot, this.slots) = (plainSlot, slots);
        foreach (var slot in slots.Append(plainSlot)) slot.Frame.Clicked += GoToQuiver;
    }

    /// <summary>The first empty quiver slot, or the first slot if none is empty.</summary>
    public RectTransform FreeSlot => (slots.FirstOrDefault(static slot => slot.Arrow == ArrowheadType.None) ?? slots[0]).Frame.Object.Rect;

    /// <summary>Creates the panel in the bottom right corner of a page.</summary>
    public static ArenaQuiverPanel Build(PageMaker make, RectTransform page)
    {
        var row = new SceneObject("Quiver", page);
        row.Rect.Pivot = new(1, 0);
        row.Rect.Anchor(1, 0).AnchoredPosition = new(-Style.SideMargin, 30);
        row.Add(new HorizontalLayout { Spacing = Gap });
        row.Add(new SizeFitter { FitsWidth = true, FitsHeight = true });

        var slotCounts = ConfigProvider.GetQuiverParams(ProfileManager.Profile.QuiverLevel).Slots;
        var plainSlot = AddSlot(QuiverSlotType.Normal);
        Slot[] slots = [.. kinds.SelectMany(kind => Enumerable.Range(0, slotCounts[(int)kind]).Select(_ => AddSlot(kind)))];
        var panel = new ArenaQuiverPanel(plainSlot, slots);

        // The tail is short, so that the tooltip stays below the arenas' cards.
        row.Add(new UITooltipSpot { Content = TooltipContents.Key($"lbl_tooltip_{TooltipCondition.HasOpenQuiverSlotsAndMatchingArrow}"), TailLength = 24 });
        row.Add(new ConditionTooltipListener
        {
            Condition = TooltipCondition.HasOpenQuiverSlotsAndMatchingArrow,
            Screen = TournamentScreenUI.PageName,
            ResetScreen = QuiverScreen.PageName,
            GetTooltipRoot = () => panel.FreeSlot,
        });
        return row.Add(panel);

        Slot AddSlot(QuiverSlotType kind)
        {
            var frame = make.Paper.Slot(row.Rect, (int)kind - 1);
            frame.Object.Rect.SizeDelta = new(SlotSize);
            frame.Object.Add<ClickSound>();
            var picture = new SceneObject("Arrow", frame.Inside).Add(new Image { IsPointerTarget = false });
            picture.Rect.Stretch(4, 4, 4, 4);
            return new(kind, frame, picture, make.Paper.LevelBadge(frame.Object.Rect));
        }
    }

    /// <summary>Shows the current contents of the quiver.</summary>
    protected override void OnEnabled()
    {
        foreach (var slot in slots) slot.SetArrow(ArrowheadType.None);
        plainSlot.SetArrow(ArrowheadType.Empty);
        foreach (var entry in ProfileManager.Profile.QuiverSlots)
        {
            if (entry.SlotType == QuiverSlotType.Random) continue;
            var free = slots.FirstOrDefault(slot => slot.Kind == entry.SlotType && slot.Arrow == ArrowheadType.None);
            if (free is not null) free.SetArrow(entry.ArrowType);
            else GameLogger.Log($"No empty quiver slot for arrow type {entry.ArrowType}", LogChannel.Debug);
        }
    }

    private static void GoToQuiver() => UITransitionEffect.I.PlayTransition(static () => UiController.ChangeScreen(QuiverScreen.PageName));

    private sealed class Slot(QuiverSlotType kind, PaperSlot frame, Image picture, PaperBadge level)
    {
        public QuiverSlotType Kind => kind;

        public PaperSlot Frame => frame;

        /// <summary>The arrow in this slot, or <see cref="ArrowheadType.None"/> if the slot is empty.</summary>
        public ArrowheadType Arrow { get; private set; }

        public void SetArrow(ArrowheadType arrow)
        {
            Arrow = arrow;
            bool isEmpty = arrow == ArrowheadType.None;
            picture.Object.SetActive(!isEmpty);
            if (!isEmpty) picture.Sprite = Sprites.Get($"Arrows/{arrow}");
            level.Show(isEmpty ? 0 : ProfileManager.GetArrowLevel(arrow));
        }
    }
}
