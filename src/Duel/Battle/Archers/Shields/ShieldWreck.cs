using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What is left of a shield: its pieces fly apart and fall.</summary>
public sealed class ShieldWreck : Component
{
    private const float Push = 2.2f, Lift = 1.5f, Spin = 6;

    public void Fly(Shield shield, Team team)
    {
        for (int i = 0; i < Shield.PieceCount; i++)
        {
            var side = new Vector2(i % 2 * 2 - 1, 1 - i / 2 * 2);
            var half = new Vector2(shield.Half.X, shield.Half.Y) * Wispling.WorldHead;
            var piece = new SceneObject("Piece", Transform) { Layer = GameLayers.Bones };
            piece.Add(new BoxCollider { Size = half * 0.8f, Offset = side * half / 2 });
            piece.Add(new PieceView(shield, i, team));
            var body = piece.Add<Body>();
            body.Velocity = new(side.X * Push * Rnd.Random(0.6f, 1.2f), Lift + side.Y * Push * Rnd.Random(0.3f, 0.8f));
            body.Spin = Rnd.Random(Spin);
        }
    }

    private sealed class PieceView(Shield shield, int piece, Team team) : PaperDrawable
    {
        protected override void Draw(Paper paper) => shield.DrawPiece(paper, piece, Wispling.Head, team);
    }
}
