namespace Kelthorn.Tools.Economy.Duels;

/// <summary>
/// Calculates arrow trajectories as in the game, but without wind. Lengths are in world units, and heights are measured from the ground.
/// </summary>
internal static class ArrowFlight
{
    /// <summary>Launch speed of arrows, in world units per second.</summary>
    public const float Speed = 13.2f;

    /// <summary>Downward acceleration of arrows, in world units per second squared.</summary>
    public const float Gravity = 5;

    /// <summary>Height at which arrows leave the bow, in world units above the ground.</summary>
    public const float ReleaseHeight = 1.59f;

    /// <summary>Height of an archer, in world units.</summary>
    public const float ArcherHeight = 2.2f;

    // Heights that archers aim at
    public const float LegHeight = 0.45f;
    public const float BodyHeight = 1.2f;
    public const float HeadHeight = 1.86f;

    /// <summary>Returns the flatter of the two launch angles that hit a target, in degrees.</summary>
    /// <param name="distance">Distance to the target, in world units.</param>
    /// <param name="target">Height of the target above the ground, in world units.</param>
    public static float GetLaunchAngle(float distance, float target)
    {
        float fall = GetFall(distance);
        float root = MathF.Sqrt(distance * distance - 4 * fall * (fall + target - ReleaseHeight));
        return MathF.Atan((distance - root) / (2 * fall)) * 180 / MathF.PI;
    }

    /// <summary>Calculates how high and how steeply an arrow arrives at the opponent.</summary>
    /// <param name="distance">Distance between the archers, in world units.</param>
    /// <param name="target">Height that the shooter aims at, in world units above the ground.</param>
    /// <param name="error">Aiming error in degrees. Positive values aim too high.</param>
    /// <returns>Height of the arrow above the ground, and how far it drops per unit of horizontal distance.</returns>
    public static (float Height, float Drop) GetArrival(float distance, float target, float error)
    {
        float fall = GetFall(distance);
        float slope = MathF.Tan((GetLaunchAngle(distance, target) + error) * MathF.PI / 180);
        float height = ReleaseHeight + distance * slope - fall * (1 + slope * slope);
        return (height, Gravity * distance * (1 + slope * slope) / (Speed * Speed) - slope);
    }

    /// <summary>Returns how far an arrow falls over a distance if it is shot horizontally, in world units.</summary>
    private static float GetFall(float distance) => Gravity * distance * distance / (2 * Speed * Speed);

    /// <summary>
    /// Returns the body part that an arrow hits at the given height above the ground, or null if it misses. Shots at the torso sometimes
    /// hit an arm instead.
    /// </summary>
    public static BodyPart? GetBodyPart(float height, Random random) => height switch
    {
        < 0 or > ArcherHeight => null,
        < 0.7f => BodyPart.Leg,
        < 0.95f => BodyPart.Hip,
        _ when height < 1.5f && random.Next(100) < 18 => random.Next(2) == 0 ? BodyPart.Shoulder : BodyPart.Forearm,
        < 1.1f => BodyPart.Spine1,
        < 1.3f => BodyPart.Spine2,
        < 1.5f => BodyPart.Spine3,
        _ => BodyPart.Head,
    };

    /// <summary>Returns whether a raised medium-sized shield stops an arrow at the given height above the ground.</summary>
    public static bool HitsShield(float height) => height is > 0.55f and < 1.75f;
}
