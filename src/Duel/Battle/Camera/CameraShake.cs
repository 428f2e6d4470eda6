using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Shakes its object, which lies at its parent's origin, and dies away when its time is up.</summary>
public sealed class CameraShake : Script
{
    private float timeLeft, amount;

    /// <param name="duration">Seconds. A shorter shake never ends a longer one.</param>
    /// <param name="amount">How far at most, in units of the world.</param>
    public void Shake(float duration, float amount)
    {
        if (duration > timeLeft) (timeLeft, this.amount) = (duration, amount);
    }

    /// <summary>Until <see cref="Stop"/>.</summary>
    public void ShakeContinuously(float amount) => Shake(float.PositiveInfinity, amount);

    public void Stop() => timeLeft = 0;

    protected override void OnFrame()
    {
        if (timeLeft <= 0 && amount <= 0)
        {
            if (Transform.LocalPosition != default) Transform.LocalPosition = default;
            return;
        }
        var way = Angles.Direction(Rnd.Random(0f, 360)) * (MathF.Cbrt(Rnd.Value) * amount);
        Transform.LocalPosition = new(way, 0);
        timeLeft -= Time.Delta;
        if (timeLeft <= 0) amount -= Time.Delta;
    }
}
