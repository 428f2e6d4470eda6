using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Tutorial;

/// <summary>
/// Base class for tutorial lessons in a new player's first battle, against the training dummy. These lessons are shown only during the
/// player's turn, and only while no popup covers the battle.
/// </summary>
public abstract class FirstBattleSubStep : TutorialSubStep
{
    /// <summary>
    /// Aim direction that hits the training dummy's chest at full draw without wind, from 0 (straight down) to 1 (straight up).
    /// </summary>
    protected const float Aim = 0.59f;

    public sealed override bool IsNow =>
        RoundController.Exists && RoundController.I.IsRunning && RoundUI.I.CurrentArcher == You && !RoundUI.IsCovered
        && (Panel.AreArrowsShown || Zoom.IsZoomed) && FitsBattleState;

    /// <summary>Whether the lesson applies to the current state of the battle. Checked only during the player's turn.</summary>
    protected abstract bool FitsBattleState { get; }

    protected static Archer You => RoundController.I.GetArcher(Side.Left, 0);

    protected static Archer Dummy => RoundController.I.GetArcher(Side.Right, 0);

    protected static PlayerPanel Panel => RoundUI.I.GetPlayerPanel(You);

    protected static ZoomBtn Zoom => Panel.Zoom!;

    protected static ArrowsBar Arrows => Panel.Arrows!;

    protected static bool IsFirstTurn => TurnController.I.TurnCount <= 1;

    /// <summary>Prevents the player from aiming during the lesson.</summary>
    protected static void DisableAiming(TutorialGuide guide)
    {
        var bow = (ArcherInputController)RoundController.I.GetArcherController(You.Location);
        guide.Listen(() => bow.MayAim = false, () => bow.MayAim = true);
    }

    /// <summary>Prevents the player from switching arrows during the lesson, and sets the opacity of the arrow bar.</summary>
    protected static void DisableArrowBar(TutorialGuide guide, float alpha)
    {
        var group = Arrows.Group;
        guide.Listen(() => Set(isInteractable: false, alpha), () => Set(isInteractable: true, 1));

        void Set(bool isInteractable, float opacity)
        {
            group.Interactable = isInteractable;
            group.Alpha = opacity;
        }
    }

    /// <summary>Points at a control in the battle. Deselects the control when the lesson ends, so that keys no longer trigger it.</summary>
    protected static void Point(TutorialGuide guide, Func<RectTransform?> getTarget)
    {
        guide.Point(getTarget);
        guide.Listen(static () => { }, static () => EventSystem.Current.Select(null));
    }

    /// <summary>Adds a graphic in front of the battle but behind its panels, and removes it when the lesson ends.</summary>
    protected static T AddDrawing<T>(TutorialGuide guide, T drawing) where T : Graphic
    {
        var overlay = new SceneObject(typeof(T).Name, RoundUI.I.TutorialLayer);
        overlay.Rect.Stretch();
        guide.Listen(static () => { }, () => overlay.Destroy());
        return overlay.Add(drawing);
    }
}
