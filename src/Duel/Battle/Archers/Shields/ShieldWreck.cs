using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>The pieces of a broken shield, which fly apart and fall.</summary>
public sealed class ShieldWreck : Component
{
    /// <summary>Time after which the pieces have disappeared, in seconds.</summary>
    public const float Lifetime = 3;

    /// <summary>How long the pieces take to shrink at the end of their <see cref="Lifetime"/>, in seconds.</summary>
    private const float ShrinkTime = 0.2f;

    /// <summary>Base speed at which the pieces fly apart, in world units per second. It varies randomly from piece to piece.</summary>
    private const float SpreadSpeed = 2.2f;

    /// <summary>Additional upward speed of all pieces, in world units per second.</summary>
    private const float UpwardSpeed = 1.5f;

    /// <summary>Maximum rotation speed of a piece, in radians per second.</summary>
    private const float MaxSpin = 6;

    /// <summary>Creates the pieces and sends them flying.</summary>
    /// <param name="shield">The shield that has broken.</param>
    /// <param name="team">The archer's team, which determines the shield's colours.</param>
    public void Fly(Shield shield, Team team)
    {
        for (int i = 0; i < Shield.PieceCount; i++)
        {
            // Direction from the shield's centre to the piece. The first two pieces are at the top, the others at the bottom.
            var side = new Vector2(i % 2 * 2 - 1, 1 - i / 2 * 2);
            var half = new Vector2(shield.HalfSize.X, shield.HalfSize.Y) * Wispling.WorldHeadHeight;
            var piece = new SceneObject("Piece", Transform) { Layer = GameLayers.Bones };
            piece.Add(new BoxCollider { Size = half * 0.8f, Offset = side * half / 2 });
            piece.Add(new PieceView(shield, i, team, centre: (side * half / 2).ToCanvas()));

            var body = piece.Add<Body>();
            var direction = Transform.ToWorldDirection(new(side, 0));
            body.Velocity = new(direction.X * SpreadSpeed * Rnd.Random(0.6f, 1.2f), UpwardSpeed + direction.Y * SpreadSpeed * Rnd.Random(0.3f, 0.8f));
            body.Spin = Rnd.Random(MaxSpin);
        }
    }

    private sealed class PieceView(Shield shield, int piece, Team team, SKPoint centre) : PaperDrawable
    {
        private float timeLeft = Lifetime;

        protected override void OnFrame() => timeLeft -= Time.Delta;

        protected override void Draw(Paper paper)
        {
            float scale = Math.Clamp(timeLeft / ShrinkTime, 0.01f, 1);
            paper.Canvas.Scale(scale, scale, centre.X, centre.Y);
            shield.DrawPiece(paper, piece, Wispling.HeadHeight, team);
        }
    }
}
