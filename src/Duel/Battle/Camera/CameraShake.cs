using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Shakes the camera by moving this object randomly around its parent's origin. The shake fades out at the end.</summary>
public sealed class CameraShake : Script
{
    private float timeLeft;
    private float amount;

    /// <summary>Starts shaking, unless the current shake has more time left.</summary>
    /// <param name="duration">Duration in seconds, not including the fade-out.</param>
    /// <param name="amount">Maximum distance from the origin, in world units.</param>
    public void Shake(float duration, float amount)
    {
        if (duration <= timeLeft) return;
        timeLeft = duration;
        this.amount = amount;
    }

    /// <summary>Shakes until <see cref="Stop"/> is called.</summary>
    public void ShakeContinuously(float amount) => Shake(float.PositiveInfinity, amount);

    /// <summary>Fades out the current shake.</summary>
    public void Stop() => timeLeft = 0;

    protected override void OnFrame()
    {
        if (Time.Delta == 0) return;                        // the battle is paused

        if (timeLeft <= 0 && amount <= 0)
        {
            if (Transform.LocalPosition != default) Transform.LocalPosition = default;
            return;
        }

        var offset = Angles.Direction(Rnd.Random(0f, 360)) * (MathF.Cbrt(Rnd.Value) * amount);
        Transform.LocalPosition = new(offset, 0);

        timeLeft -= Time.Delta;
        if (timeLeft <= 0) amount -= Time.Delta;
    }
}
