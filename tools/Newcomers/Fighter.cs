using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Tools.Duels;
using Morvek.Common;

namespace Kelthorn.Tools.Newcomers;

/// <summary>Aims and shoots for a simulated new player, with a random error of a few degrees.</summary>
internal sealed class Fighter(SimulatedInput input, Random random)
{
    /// <summary>How long to aim before shooting, in seconds. The archer's arms need this time to follow the input.</summary>
    private const double AimSeconds = 1;

    /// <summary>
    /// Length of a mouse drag that fully draws the bow, as a fraction of the screen height. Slightly longer than necessary.
    /// </summary>
    private const float FullDragLength = 0.32f;

    /// <summary>
    /// Possible start positions for a mouse drag, as fractions of the screen size. Mirrored if the archer shoots to the left.
    /// </summary>
    private static readonly Vector2[] dragStarts = [new(0.62f, 0.5f), new(0.5f, 0.55f), new(0.66f, 0.42f), new(0.4f, 0.6f)];

    /// <summary>Whether it is the simulated player's turn and their archer is ready to shoot.</summary>
    public static bool CanShoot => RoundController.Exists && RoundUI.Exists && !RoundUI.IsCovered && RoundController.I is { IsRunning: true, IsPaused: false }
        && TurnController.Exists && RoundController.I.GetCurrentArcher() is { IsPlayer: true } archer && archer.Body.IsReady;

    /// <summary>Shoots at the opponent.</summary>
    /// <param name="error">Standard deviation of the random aiming error, in degrees.</param>
    public void Shoot(float error)
    {
        var archer = RoundController.I.GetCurrentArcher();
        if (archer.Body.ArrowFactory.CurrentArrow is not { } arrow) return;
        var (aim, pull) = SimulatedPlayer.FindShot(archer, arrow.GetAero(), error);
        bool toRight = archer.OpponentSide == Side.Right;
        float deviation = ((float)(random.NextDouble() + random.NextDouble() + random.NextDouble()) * 2 - 3) * error.ToRadians();
        float angle = MathUtils.AimToAngle(aim, toRight).ToRadians() + deviation;
        if (input.Device != Device.Mouse)
        {
            input.Shoot(angle, pull, AimSeconds);
            return;
        }

        var screen = Stage.Current.Screen.Size;
        var drag = -new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * FullDragLength * pull * screen.Y;

        // A drag must not start on a button.
        var start = dragStarts
            .Select(place => (toRight ? place : new(1 - place.X, place.Y)) * screen)
            .FirstOrDefault(static at => !EventSystem.Current.IsOver(at), screen / 2);
        input.Drag(start, start + drag, AimSeconds);
    }
}
