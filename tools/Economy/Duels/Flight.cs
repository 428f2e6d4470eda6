namespace Kelthorn.Tools.Economy.Duels;

/// <summary>Where an arrow passes the archer it was meant for. The game's flight without wind; lengths in world units, feet at 0.</summary>
internal static class Flight
{
    public const float Speed = 13.2f, Gravity = 5, Release = 1.59f, Tall = 2.2f;

    // The heights at which archers aim
    public const float Legs = 0.45f, Body = 1.2f, Head = 1.86f;

    /// <summary>The angle in degrees, the flatter of the two, that meets a height.</summary>
    public static float Angle(float distance, float target)
    {
        float fall = Fall(distance);
        float root = MathF.Sqrt(distance * distance - 4 * fall * (fall + target - Release));
        return MathF.Atan((distance - root) / (2 * fall)) * 180 / MathF.PI;
    }

    /// <param name="error">Degrees above the right angle.</param>
    /// <returns>Height at the target, and how far the arrow drops on one unit of way.</returns>
    public static (float Height, float Drop) Pass(float distance, float target, float error)
    {
        float fall = Fall(distance), slope = MathF.Tan((Angle(distance, target) + error) * MathF.PI / 180);
        float height = Release + distance * slope - fall * (1 + slope * slope);
        return (height, Gravity * distance * (1 + slope * slope) / (Speed * Speed) - slope);
    }

    /// <summary>How far a level shot has fallen at this distance.</summary>
    private static float Fall(float distance) => Gravity * distance * distance / (2 * Speed * Speed);

    /// <summary>What it meets at a height; now and then an arm that is before the chest.</summary>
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

    /// <summary>What a raised shield of medium size covers.</summary>
    public static bool MeetsShield(float height) => height is > 0.55f and < 1.75f;
}
