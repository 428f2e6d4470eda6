using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Tutorial;

/// <summary>
/// Shows the player how to draw the bow if they hesitate. A hand drags the on-screen bowstring, just as the player would.
/// </summary>
internal sealed class TutorialStringHint : Graphic
{
    /// <summary>Delay before the hand appears if the player hesitates, in seconds.</summary>
    private const float HandDelay = 2;

    /// <summary>Minimum length of the drag for a shot, in canvas units.</summary>
    private const float MinPullLength = 49;

    /// <summary>Start of the demonstrated drag, in canvas units relative to the bottom right corner of the screen. y points up.</summary>
    private static readonly Vector2 startOffset = new(-420, 380);

    private TutorialHand? hand;
    private Vector2 dragStart, dragEnd;

    /// <summary>How long the player has been idle, in seconds.</summary>
    private float idleSeconds;

    public required PaperWorld World { get; init; }

    public required Archer Archer { get; init; }

    /// <summary>Aim direction of the demonstrated shot, from 0 (straight down) to 1 (straight up).</summary>
    public required float Aim { get; init; }

    protected override void OnFrame()
    {
        bool isTrying = Archer.IsAiming || Stage.Input.Touches.Count > 0 || Stage.Input.IsUsingPad;
        idleSeconds = isTrying ? 0 : idleSeconds + Time.Delta;
        hand?.Object.SetActive(idleSeconds > HandDelay);
        if (idleSeconds <= HandDelay) return;

        hand ??= TutorialHand.Build(Rect);
        dragStart = startOffset with { X = Rect.Width + startOffset.X };
        dragEnd = dragStart - DragAimInput.FullPull * Rect.Height * Angles.Direction(MathUtils.AimToAngle(Aim, towardRight: true));
        hand.Drag(dragStart, dragEnd);
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (hand is not { Object.ActiveSelf: true, IsClosed: true }) return;

        using var paper = new Paper(canvas, World);
        var fingerPosition = Vector2.Lerp(dragStart, dragEnd, hand.Progress);
        bool canShoot = MathUtils.IsAboveMinPower(hand.Progress);
        DrawnString.Draw(
            paper,
            new(dragStart.X, size.Y - dragStart.Y),
            new(fingerPosition.X, size.Y - fingerPosition.Y),
            MinPullLength, hand.Progress, canShoot, gripAngle: 0, stripeOffset: 0, Team.You);
    }
}
