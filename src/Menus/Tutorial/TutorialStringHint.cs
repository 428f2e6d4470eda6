using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Tutorial;

/// <summary>Shows a hesitating player how to draw the bow: a hand drags the string across the screen, just as the player would.</summary>
internal sealed class TutorialStringHint : Graphic
{
    /// <summary>How long the player may hesitate before the hand appears, in seconds.</summary>
    private const float HandDelay = 2;

    /// <summary>How far the string must be pulled for a shot, in canvas units.</summary>
    private const float CalmLength = 49;

    /// <summary>Where the hand starts to drag, in canvas units from the bottom right corner; y points up.</summary>
    private static readonly Vector2 corner = new(-420, 380);

    private TutorialHand? hand;
    private Vector2 start, end;

    /// <summary>How long the player has hesitated, in seconds.</summary>
    private float waited;

    public required PaperWorld World { get; init; }

    public required Archer Archer { get; init; }

    /// <summary>Aim of the shot that the hand shows, from 0 (down) to 1 (up).</summary>
    public required float Aim { get; init; }

    protected override void OnFrame()
    {
        bool isTrying = Archer.IsAiming || Stage.Input.Touches.Count > 0 || Stage.Input.IsPadInHand;
        waited = isTrying ? 0 : waited + Time.Delta;
        hand?.Object.SetActive(waited > HandDelay);
        if (waited <= HandDelay) return;

        hand ??= TutorialHand.Build(Rect);
        start = corner with { X = Rect.Width + corner.X };
        end = start - DragAimInput.FullPull * Rect.Height * Angles.Direction(MathUtils.AimToAngle(Aim, towardRight: true));
        hand.Pull(start, end);
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (hand is not { Object.ActiveSelf: true, IsClosed: true }) return;

        using var paper = new Paper(canvas, World);
        var held = Vector2.Lerp(start, end, hand.Progress);
        bool canShoot = MathUtils.IsAboveMinPower(hand.Progress);
        DrawnString.Draw(paper, new(start.X, size.Y - start.Y), new(held.X, size.Y - held.Y), CalmLength, hand.Progress, canShoot, 0, Team.You);
    }
}
