using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Aims with a gamepad. The stick sets the direction, a trigger draws the bow, and a button shoots.</summary>
public sealed class AxisAimInput(ArcherInputController controller) : IAimInput
{
    /// <summary>Minimum stick deflection for aiming, from 0 (centred) to 1.</summary>
    private const float DeadZone = 0.5f;

    /// <summary>Minimum horizontal deflection at which the stick counts as pointing left or right, from 0 (centred) to 1.</summary>
    private const float MinSideTilt = 0.1f;

    private bool isAiming;

    /// <summary>Whether the player has already been asked to choose another arrow during this attempt to aim.</summary>
    private bool hasAskedForArrow;

    /// <summary>Horizontal direction in which the stick was first pushed: -1 is left, 1 is right, 0 is not yet known.</summary>
    private int stickSide;

    private static DeviceInput Input => GameInputManager.Device;

    private Archer Archer => controller.Archer;

    private int Device => GetDevice(Archer);

    private bool IsShotPressed => Input.GetButtonState(Device, KeyAction.Shot) == KeyState.Down;

    /// <summary>
    /// Returns the index of the archer's input device. If two players share a computer with two gamepads, each archer has their own device.
    /// Otherwise, returns <see cref="DeviceInput.Any"/>.
    /// </summary>
    public static int GetDevice(Archer archer)
    {
        bool hasOwnPad = RoundController.I.FightBeh is WithFriendOfflineFightBeh && Stage.Current.Platform.HasTwoPads;
        return hasOwnPad ? (int)archer.Side : DeviceInput.Any;
    }

    public void Step()
    {
        var stick = new Vector2(Input.GetAxis(Device, AxisAction.AimX), Input.GetAxis(Device, AxisAction.AimY));
        bool isPushed = MathF.Max(MathF.Abs(stick.X), MathF.Abs(stick.Y)) >= DeadZone;
        if (isAiming && !isPushed) Finish(shoot: false);

        if (!isAiming && !Archer.HasArrows(Archer.CurrentArrowhead))
        {
            AskForArrow(isPushed || IsShotPressed);
            return;
        }

        if (!isAiming && isPushed) Begin();
        if (!isAiming) return;
        if (stickSide == 0)
        {
            if (MathF.Abs(stick.X) >= MinSideTilt) stickSide = MathF.Sign(stick.X);
            return;
        }

        float pull = Input.GetAxis(Device, AxisAction.Pull);
        controller.PullAim(GetArrowAngle(stick) / 180, pull);
        if (IsShotPressed && MathUtils.IsAboveMinPower(pull)) Finish(shoot: true);
    }

    public void Cancel()
    {
        if (isAiming) Finish(shoot: false);
    }

    /// <summary>Asks the player to choose another arrow, but only once per attempt.</summary>
    /// <param name="isTrying">Whether the player is trying to aim or shoot.</param>
    private void AskForArrow(bool isTrying)
    {
        if (isTrying && !hasAskedForArrow) RoundUI.I.AskForArrow();
        hasAskedForArrow = isTrying;
    }

    private void Begin()
    {
        isAiming = true;
        RoundUI.I.OnSpaceClick();
        controller.BeginAim();
    }

    private void Finish(bool shoot)
    {
        isAiming = false;
        stickSide = 0;
        controller.EndAim(shoot);
        RoundUI.I.HideAim();
    }

    /// <summary>
    /// Returns the arrow's angle in degrees: 0 is straight down, 180 is straight up. The stick stays on the side to which it was first
    /// pushed. If that side is away from the opponent, up and down are swapped, as if the player were pulling a bowstring.
    /// </summary>
    private float GetArrowAngle(Vector2 stick)
    {
        stick.X = stickSide < 0 ? MathF.Min(stick.X, 0) : MathF.Max(stick.X, 0);
        bool pointsAway = stick.X != 0 && stick.X < 0 == (Archer.OpponentSide == Side.Right);
        if (pointsAway) stick.Y = -stick.Y;
        float length = stick.Length();
        return length == 0 ? 0 : MathF.Acos((-stick.Y / length).Clamp(-1, 1)).ToDegrees();
    }
}
