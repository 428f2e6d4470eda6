using System.ComponentModel.DataAnnotations;

namespace Kelthorn.Battle;

/// <summary>How much a hit on a part of the body hurts.</summary>
public readonly record struct PartStuff(BodyPart Part, [property: Range(0.0, 10.0)] float Factor);
