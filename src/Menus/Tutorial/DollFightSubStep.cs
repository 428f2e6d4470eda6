using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Tutorial;

/// <summary>A lesson of the first battle. It is given in the player's turns, while nothing lies over the battle.</summary>
public abstract class DollFightSubStep : TutorialSubStep
{
    /// <summary>The shot that hits the doll's chest at full pull, when there is no wind.</summary>
    protected const float Aim = 0.59f;

    public sealed override bool IsNow =>
        RoundController.Exists && RoundController.I.IsRunning && RoundUI.I.CurrentArcher == You && !RoundUI.IsCovered && (Panel.AreArrowsShown || Zoom.IsZoomed) && IsMoment;

    /// <summary>What else the moment needs.</summary>
    protected abstract bool IsMoment { get; }

    protected static Archer You => RoundController.I.GetArcher(Side.Left, 0);

    protected static Archer Doll => RoundController.I.GetArcher(Side.Right, 0);

    protected static PlayerPanel Panel => RoundUI.I.GetPlayerPanel(You);

    protected static ZoomBtn Zoom => Panel.Zoom!;

    protected static ArrowsBar Arrows => Panel.Arrows!;

    protected static bool IsFirstTurn => TurnController.I.TurnCount <= 1;

    /// <summary>The player can't aim yet.</summary>
    protected static void HoldBow(TutorialGuide guide)
    {
        var bow = (ArcherInputController)RoundController.I.GetArcherController(You.Location);
        guide.Listen(() => bow.MayAim = false, () => bow.MayAim = true);
    }

    /// <summary>He can't choose an arrow yet.</summary>
    /// <param name="alpha">How much he sees of them.</param>
    protected static void HoldArrows(TutorialGuide guide, float alpha)
    {
        var group = Arrows.Group;
        guide.Listen(() => (group.Interactable, group.Alpha) = (false, alpha), () => (group.Interactable, group.Alpha) = (true, 1));
    }

    /// <summary>Points at something of the battle. What keys have come to there is left with the lesson.</summary>
    protected static void Point(TutorialGuide guide, Func<RectTransform?> what)
    {
        guide.Point(what);
        guide.Listen(static () => { }, static () => EventSystem.Current.Select(null));
    }

    /// <summary>Puts a drawing behind the battle's panels for as long as the lesson lasts.</summary>
    protected static T Draw<T>(TutorialGuide guide, T drawing) where T : Graphic
    {
        var board = new SceneObject(typeof(T).Name, RoundUI.I.Board);
        board.Rect.Stretch();
        guide.Listen(static () => { }, () => board.Destroy());
        return board.Add(drawing);
    }
}
