namespace Kelthorn.Tools.Economy.Model;

/// <summary>Damage factors for hits on each body part.</summary>
internal static class BodyPartDamage
{
    /// <summary>All body parts that can be hit.</summary>
    public static readonly BodyPart[] Parts = [.. Enum.GetValues<BodyPart>().Where(p => p != BodyPart.None)];

    /// <summary>Returns the damage factor for hits on a body part.</summary>
    public static float Factor(BodyPart part) => part switch
    {
        BodyPart.Head => 1.5f,
        BodyPart.Spine3 => 1.15f,
        BodyPart.Spine2 => 1.05f,
        BodyPart.Spine1 => 0.95f,
        BodyPart.Hip or BodyPart.Shoulder => 0.85f,
        BodyPart.Leg => 0.7f,
        _ => 0.6f,
    };
}
