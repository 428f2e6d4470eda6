using System.ComponentModel.DataAnnotations;

namespace Kelthorn.Battle;

/// <summary>Damage factor for hits on a part of the body.</summary>
public readonly record struct PartStuff(BodyPart Part, [property: Range(0.0, 10.0)] float Factor);
