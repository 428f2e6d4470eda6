using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Look;

/// <summary>
/// A flight of the volcano's dragon across the sky. It begins and ends beyond the screen edges, behind the outer sheets of the sky, so
/// players never see the dragon turn round. Times are in seconds. At 0, the dragon is about to appear.
/// </summary>
/// <param name="Face">Flight direction: 1 for right, -1 for left.</param>
/// <param name="Trick">Special move during this flight.</param>
/// <param name="TrickX">x coordinate at which the dragon is halfway through the special move, in canvas units.</param>
/// <param name="LowestY">y coordinate at which the dragon passes behind the volcano, in canvas units.</param>
public sealed record DragonFlight(int Face, DragonTrick Trick, float TrickX, float LowestY)
{
    /// <summary>Time between the starts of two flights, in seconds.</summary>
    private const float Interval = 36;

    /// <summary>How long a flight has been going on when the dragon is about to appear, in seconds.</summary>
    private const float HiddenTime = 3;

    /// <summary>Flight speed, in canvas units per second.</summary>
    private const float Speed = 89;

    /// <summary>Horizontal distance from the centre of the canvas at which the dragon is about to appear, in canvas units.</summary>
    private const float StartDistance = 1160;

    /// <summary>Time at which the dragon is halfway through the special move.</summary>
    public float TrickMiddle => (StartDistance + Face * (TrickX - Style.W / 2)) / Speed;

    /// <summary>Duration of the special move.</summary>
    public float TrickTime => Trick switch { DragonTrick.Dive => 5.4f, DragonTrick.Loop => 4.2f, _ => 2.4f };

    /// <summary>
    /// Returns the flight that takes place at a time in the scenery, and the time within this flight. The directions alternate, because the
    /// dragon turns round after each flight.
    /// </summary>
    public static (DragonFlight Flight, float Time) Find(SceneryState m)
    {
        int number = (int)((m.Time + HiddenTime) / Interval);
        return (Create(m.Seed, number), m.Time - number * Interval);
    }

    /// <summary>Draws the dragon at a time during this flight.</summary>
    public void Draw(Paper p, float time)
    {
        if (MathF.Abs(GetDistance(time)) < StartDistance + 140) // further away, the sky sheets hide the whole dragon
            GetPose(time).Draw(p);
    }

    /// <summary>Returns the dragon's position and posture at a time during this flight.</summary>
    internal DragonPose GetPose(float time)
    {
        const float step = 0.08f;                           // for measuring how the route curves
        SKPoint at = GetPosition(time), before = at - GetPosition(time - step), after = GetPosition(time + step) - at;
        float turn = MathF.Asin((before.X * after.Y - before.Y * after.X) / (before.Length * after.Length));

        float progress = GetTrickProgress(time), strength = GetTrickStrength(progress);
        float beat = MathF.Sin(time * 3.9f) * (1 - strength);
        return new(at + P(0, 6 * beat), Mul(before + after, 1 / (before + after).Length), Face, time)
        {
            Bend = 0.6f * Face * turn / after.Length,
            WingAngle = 0.4f + 0.75f * beat,
            WingFold = Trick == DragonTrick.Dive ? 1.1f * strength : 0,
            Roll = Trick == DragonTrick.Roll ? GetTurn(progress) : 0,
        };
    }

    private static DragonFlight Create(int seed, int number)
    {
        var random = new Random(seed + 5 * number);         // with this factor, the dragon rarely repeats a move in its next flight
        var trick = (DragonTrick)random.Next(4);
        int side = random.Next(2) == 0 ? -1 : 1;            // of the volcano
        float lowestY = trick == DragonTrick.Loop ? 690 : random.Next(530, 590); // a loop leads upwards, so it starts lower
        return new((seed + number) % 2 == 0 ? 1 : -1, trick, Style.W / 2 + side * random.Next(340, 460), lowestY);
    }

    /// <summary>Returns how far the dragon has flown beyond the centre of the canvas, in canvas units.</summary>
    private static float GetDistance(float time) => Speed * time - StartDistance;

    private SKPoint GetPosition(float time)
    {
        float distance = GetDistance(time), progress = GetTrickProgress(time);
        SKPoint at = P(Style.W / 2 + Face * distance, Lerp(LowestY, 226, MathF.Pow(distance / StartDistance, 2)));
        switch (Trick)
        {
            case DragonTrick.Dive:
                return at + P(0, 125 * GetTrickStrength(progress));
            case DragonTrick.Loop:
                const float radius = 85;
                var (sin, cos) = MathF.SinCos(GetTurn(progress));
                return at + P(Face * radius * sin, radius * (cos - 1));
            default:
                return at;
        }
    }

    /// <summary>Returns the progress of the special move, from 0 to 1.</summary>
    private float GetTrickProgress(float time) => Math.Clamp((time - TrickMiddle) / TrickTime + 0.5f, 0, 1);

    /// <summary>Returns a value that rises smoothly from 0 to 1 during the first half of a special move and then falls back to 0.</summary>
    private static float GetTrickStrength(float progress) => MathF.Pow(MathF.Sin(MathF.PI * progress), 3);

    /// <summary>Returns the angle of a full turn in radians. The rotation speeds up and slows down gently.</summary>
    private static float GetTurn(float progress) => 2 * MathF.PI * progress - MathF.Sin(2 * MathF.PI * progress);
}
