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

    public override bool IsDone => HasPutIn;

    internal static bool HasPutIn => ProfileManager.Profile.QuiverSlots.Any(static slot => slot.ArrowType == Arrow);

    protected internal override string Page => QuiverScreen.PageName;

    private static QuiverScreen Quiver => UiController.GetPanel<QuiverScreen>(QuiverScreen.PageName)!;

    public override void StartSubStep(TutorialGuide guide)
    {
        guide.Pull(static () => Quiver.GetArrowCardRect(Arrow), static () => Quiver.GetFirstSlotRect(), thing: Sprites.Get($"Arrows/{Arrow}"));
        guide.Listen(static () => Quiver.RestrictToArrow(Arrow), static () => Quiver.RemoveArrowRestriction());
        guide.Listen(() => QuiverScreen.DragStarted += guide.Wait, () => QuiverScreen.DragStarted -= guide.Wait);
        guide.Listen(() => QuiverScreen.DragEnded += guide.Wait, () => QuiverScreen.DragEnded -= guide.Wait);
    }
}
