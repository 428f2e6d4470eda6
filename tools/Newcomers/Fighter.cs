using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Tools.Duels;
using Morvek.Common;

namespace Kelthorn.Tools.Newcomers;

/// <summary>How the newcomer shoots: he knows about where the arrow has to go, and errs by some degrees.</summary>
internal sealed class Fighter(Hands hands, Random random)
{
    /// <summary>Seconds until the archer's arms have followed the hand.</summary>
    private const double Hold = 1;

    /// <summary>Of the screen's height, a little more than the whole string; and places where no button lies.</summary>
    private const float Reach = 0.32f;

    private static readonly Vector2[] places = [new(0.62f, 0.5f), new(0.5f, 0.55f), new(0.66f, 0.42f), new(0.4f, 0.6f)];

    public static bool IsMyTurn => RoundController.Exists && RoundUI.Exists && !RoundUI.IsCovered && RoundController.I is { IsRunning: true, IsPaused: false }
        && TurnController.Exists && RoundController.I.GetCurrentArcher() is { IsPlayer: true } archer && archer.Body.IsReady;

    /// <param name="error">Of his aim, in degrees.</param>
    public void Shoot(float error)
    {
        var archer = RoundController.I.GetCurrentArcher();
        if (archer.Body.ArrowFactory.CurrentArrow is not { } arrow) return;
        var (aim, pull) = Marksman.FindShot(archer, arrow.GetAero(), error);
        bool toRight = archer.OpponentSide == Side.Right;
        float angle = MathUtils.AimToAngle(aim, toRight).ToRadians() + ((float)(random.NextDouble() + random.NextDouble() + random.NextDouble()) * 2 - 3) * error.ToRadians();
        if (hands.Device != Device.Mouse)
        {
            hands.Shoot(angle, pull, Hold);
            return;
        }
        var screen = Stage.Current.Screen.Size;
        var way = -new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * Reach * pull * screen.Y;
        var start = places.Select(place => (toRight ? place : new(1 - place.X, place.Y)) * screen).FirstOrDefault(static at => !EventSystem.Current.IsOver(at), screen / 2);
        hands.Drag(start, start + way, Hold);
    }
}
