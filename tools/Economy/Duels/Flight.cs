namespace Kelthorn.Tools.Economy.Duels;

/// <summary>
/// Calculates how arrows fly, as in the game but without wind. Lengths are in world units, and heights are measured from the ground.
/// </summary>
internal static class Flight
{
    /// <summary>Launch speed of arrows, in world units per second.</summary>
    public const float Speed = 13.2f;

    /// <summary>Downward acceleration of arrows, in world units per second squared.</summary>
    public const float Gravity = 5;

    /// <summary>Height at which arrows leave the bow.</summary>
    public const float Release = 1.59f;

    /// <summary>Height of an archer.</summary>
    public const float Tall = 2.2f;

    // Heights at which archers aim
    public const float Legs = 0.45f;
    public const float Body = 1.2f;
    public const float Head = 1.86f;

    /// <summary>
    /// Returns the launch angle, in degrees, at which an arrow hits a target. Of the two possible angles, this is the flatter one.
    /// </summary>
    /// <param name="distance">Distance to the target.</param>
    /// <param name="target">Height of the target.</param>
    public static float Angle(float distance, float target)
    {
        float fall = Fall(distance);
        float root = MathF.Sqrt(distance * distance - 4 * fall * (fall + target - Release));
        return MathF.Atan((distance - root) / (2 * fall)) * 180 / MathF.PI;
    }

    /// <summary>Calculates the height and the descent of an arrow when it reaches the opponent.</summary>
    /// <param name="distance">Distance between the archers.</param>
    /// <param name="target">Height at which the shooter aims.</param>
    /// <param name="error">Aiming error in degrees. Positive values are too high.</param>
    /// <returns>Height of the arrow, and how far it drops there per unit of horizontal distance.</returns>
    public static (float Height, float Drop) Pass(float distance, float target, float error)
    {
        float fall = Fall(distance);
        float slope = MathF.Tan((Angle(distance, target) + error) * MathF.PI / 180);
        float height = Release + distance * slope - fall * (1 + slope * slope);
        return (height, Gravity * distance * (1 + slope * slope) / (Speed * Speed) - slope);
    }

    /// <summary>Returns how far an arrow falls over a distance if it is shot horizontally.</summary>
    private static float Fall(float distance) => Gravity * distance * distance / (2 * Speed * Speed);

    /// <summary>
    /// Returns the body part that an arrow hits at a height, or null if the arrow misses. Sometimes an arm is in front of the chest.
    /// </summary>
    public static BodyPart? Part(float height, Random chance) => height switch
    {
        < 0 or > Tall => null,
        < 0.7f => BodyPart.Leg,
        < 0.95f => BodyPart.Hip,
        _ when height < 1.5f && chance.Next(100) < 18 => chance.Next(2) == 0 ? BodyPart.Shoulder : BodyPart.Forearm,
        < 1.1f => BodyPart.Spine1,
        < 1.3f => BodyPart.Spine2,
        < 1.5f => BodyPart.Spine3,
        _ => BodyPart.Head,
    };

    /// <summary>Returns whether a raised shield of medium size covers a height.</summary>
    public static bool MeetsShield(float height) => height is > 0.55f and < 1.75f;
}
