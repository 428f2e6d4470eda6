namespace Kelthorn.Tools.Economy.Model;

/// <summary>How much damage hits do to each part of the body.</summary>
internal static class BodyPartDamage
{
    /// <summary>All parts of the body that can be hit.</summary>
    public static readonly BodyPart[] Parts = [.. Enum.GetValues<BodyPart>().Where(p => p != BodyPart.None)];

    /// <summary>Returns the factor for the damage of a hit on a part of the body.</summary>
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
