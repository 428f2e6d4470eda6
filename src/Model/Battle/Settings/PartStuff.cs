using System.ComponentModel.DataAnnotations;

namespace Kelthorn.Battle;

/// <summary>Damage multiplier for hits on one body part.</summary>
public readonly record struct PartStuff(BodyPart Part, [property: Range(0.0, 10.0)] float Factor);
