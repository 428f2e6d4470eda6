using System.Numerics;
using Kelthorn.App;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Aims with a game pad: the stick points where the arrow shall fly, a trigger draws the string, a button lets go.</summary>
public sealed class AxisAimInput(ArcherInputController controller) : IAimInput
{
    /// <summary>The stick counts from here on, and is taken to point to a side from there.</summary>
    private const float DeadZone = 0.5f, MinSideTilt = 0.1f;

    private bool aiming, hasAsked;
    private int side;

    private static DeviceInput Input => GameInputManager.Device;

    private Archer Archer => controller.Archer;

    private int Device => DeviceOf(Archer);

    private bool IsShotPressed => Input.GetButtonState(Device, KeyAction.Shot) == KeyState.Down;

    /// <summary>Two players at one machine have a pad each, by their side, or hand on the only one.</summary>
    public static int DeviceOf(Archer archer) => RoundController.I.FightBeh is WithFriendOfflineFightBeh && Stage.Current.Platform.HasTwoPads ? (int)archer.Side : DeviceInput.Any;

    public void Step()
    {
        var stick = new Vector2(Input.GetAxis(Device, AxisAction.AimX), Input.GetAxis(Device, AxisAction.AimY));
        bool isPushed = MathF.Max(MathF.Abs(stick.X), MathF.Abs(stick.Y)) >= DeadZone;
        if (aiming && !isPushed) Finish(shoot: false);
        if (!aiming && !Archer.HasArrows(Archer.CurrentArrowhead))
        {
            AskForArrow(isPushed || IsShotPressed);
            return;
        }
        if (!aiming && isPushed) Begin();
        if (!aiming) return;
        if (side == 0)
        {
            if (MathF.Abs(stick.X) >= MinSideTilt) side = MathF.Sign(stick.X);
            return;
        }
        float pull = Input.GetAxis(Device, AxisAction.Pull);
        controller.PullAim(AngleOf(stick) / 180, pull);
        if (IsShotPressed && MathUtils.IsAboveMinPower(pull)) Finish(shoot: true);
    }

    public void Cancel()
    {
        if (aiming) Finish(shoot: false);
    }

    /// <summary>Once each time he tries.</summary>
    private void AskForArrow(bool tries)
    {
        if (tries && !hasAsked) RoundUI.I.AskForArrow();
        hasAsked = tries;
    }

    private void Begin()
    {
        aiming = true;
        RoundUI.I.OnSpaceClick();
        controller.BeginAim();
    }

    private void Finish(bool shoot)
    {
        (aiming, side) = (false, 0);
        controller.EndAim(shoot);
        RoundUI.I.HideAim();
    }

    /// <summary>Degrees from straight down. The stick stays on the side that it was pushed to first; away from the rival, up and down change places, as with a string.</summary>
    private float AngleOf(Vector2 stick)
    {
        stick.X = side < 0 ? MathF.Min(stick.X, 0) : MathF.Max(stick.X, 0);
        bool pointsAway = stick.X != 0 && stick.X < 0 == (Archer.OpponentSide == Side.Right);
        if (pointsAway) stick.Y = -stick.Y;
        float length = stick.Length();
        return length == 0 ? 0 : MathF.Acos((-stick.Y / length).Clamp(-1, 1)).ToDegrees();
    }
}
