using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Profile;
using Tamsel.UI;

namespace Kelthorn.Tutorial;

/// <summary>Asks the player to put a special arrow into the quiver, by dragging or clicking it.</summary>
internal sealed class TutorialPutArrowsSubStep : TutorialSubStep
{
    private const ArrowheadType Arrow = ArrowheadType.Shard;

    public override TutorialSubStepId Id => TutorialSubStepId.sub_8_begin;

    public override bool IsDone => IsArrowInQuiver;

    internal static bool IsArrowInQuiver => ProfileManager.Profile.QuiverSlots.Any(static slot => slot.ArrowType == Arrow);

    protected internal override string Page => QuiverScreen.PageName;

    private static QuiverScreen Quiver => UiController.GetPanel<QuiverScreen>(QuiverScreen.PageName)!;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.ShowDrag(static () => Quiver.GetArrowCardRect(Arrow), static () => Quiver.GetFirstSlotRect(), sprite: Sprites.Get($"Arrows/{Arrow}"));
        guide.Listen(static () => Quiver.RestrictToArrow(Arrow), static () => Quiver.RemoveArrowRestriction());
        guide.Listen(() => QuiverScreen.DragStarted += guide.PostponeHand, () => QuiverScreen.DragStarted -= guide.PostponeHand);
        guide.Listen(() => QuiverScreen.DragEnded += guide.PostponeHand, () => QuiverScreen.DragEnded -= guide.PostponeHand);
    }
}
