/*
 * Fills the shared card's bottom row with a replace button at the right and a progress bar in the
 * remaining width. Build creates these controls before the component that uses them, and Init
 * refreshes the bar for each new slot.
 */
using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;

namespace Kelthorn.Progression;

/// <summary>Card of a quest that the player completes by playing duels. Has a progress bar and a button that replaces the quest.</summary>
internal sealed class BpQuestInfoSlotStandart : BpQuestInfoSlot
{
    private const float BarHeight = 44, Gap = 20;

    private readonly ProgressBarUiComponent progress;

    private BpQuestInfoSlotStandart(Parts parts, ProgressBarUiComponent progress, Button replace) : base(parts)
    {
        this.progress = progress;
        // Section and Slot are read at the click, so the popup gets the values of the latest Init.
        // The quest must exist by then; Init hides this button with the quest panel when
        // isEmptySlot is set.
        replace.Clicked += () => OverlayPopupController.I.ShowPopup(OverlayPopupType.ReplaceTask, Section, Slot.questStorageData!.Type);
    }

    public static BpQuestInfoSlot Build(PageMaker make, RectTransform parent)
    {
        var parts = BuildCard(make, parent);
        var replace = make.Button(parts.BottomRow, icon: Icon.Swap, size: 34);
        replace.Rect.Pivot = new(1, 0);
        replace.Rect.Anchor(1, 0).AnchoredPosition = default;
        replace.Rect.SizeDelta = new(Style.MinTouchSize);

        var bar = make.Paper.Bar(parts.BottomRow, Style.Gold);
        var slot = (RectTransform)bar.Rect.Parent!;
        (slot.AnchorMin, slot.AnchorMax) = (new(0, 0.5f), new(1, 0.5f));
        (slot.OffsetMin, slot.OffsetMax) = (new(0, -BarHeight / 2), new(-Style.MinTouchSize - Gap, BarHeight / 2));
        return parts.Card.Object.Add(new BpQuestInfoSlotStandart(parts, bar.Object.Add<ProgressBarUiComponent>(), replace));
    }

    public override void Init(QuestSlotData slot, QuestSectionType section)
    {
        base.Init(slot, section);
        // Without a quest or a current goal, the bar keeps its former values.
        if (slot.questStorageData?.Current is { } goal) progress.SetProgress(slot.currentProgress, goal.ProgressBar);
    }
}
