using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Tutorial;

/// <summary>Shows who hesitates how the string is drawn: the hand does it, with the string as it will lie below the player's own finger.</summary>
internal sealed class TutorialStringHint : Graphic
{
    private const float HandDelay = 2, CalmLength = 49;

    /// <summary>Where the hand begins, from the lower right corner.</summary>
    private static readonly Vector2 corner = new(-420, 380);

    private TutorialHand? hand;
    private Vector2 start, end;
    private float waited;

    public required PaperWorld World { get; init; }

    public required Archer Archer { get; init; }

    /// <summary>The shot that it shows.</summary>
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
        DrawnString.Draw(paper, new(start.X, size.Y - start.Y), new(held.X, size.Y - held.Y), CalmLength, hand.Progress, MathUtils.IsAboveMinPower(hand.Progress), 0, Team.You);
    }
}
