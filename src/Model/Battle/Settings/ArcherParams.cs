using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;

namespace Kelthorn.Battle;

/// <summary>Stats of the heart at one upgrade level. The heart determines an archer's health.</summary>
/// <param name="Health">Maximum health.</param>
/// <param name="Strength">Contribution of the heart to the player's strength score at this level.</param>
public readonly record struct CharParams([property: Range(1.0, 10000.0)] float Health, int Strength);

/// <summary>Stats of the bow at one upgrade level.</summary>
/// <param name="Force">Launch speed of an arrow from a fully drawn bow.</param>
/// <param name="Accur">Accuracy. Has no effect at present.</param>
/// <param name="Aim">Number of dots in the aim preview, which shows the arrow's path.</param>
/// <param name="Damage">Bow damage, added to every arrow's damage.</param>
/// <param name="Strength">Contribution of the bow to the player's strength score at this level.</param>
public readonly record struct BowParams([property: Range(1.0, 100.0)] float Force, float Accur, float Aim, float Damage, int Strength);

/// <summary>Stats of the shield at one upgrade level.</summary>
/// <param name="ShieldValue">Amount of damage that the shield can absorb.</param>
/// <param name="Strength">Contribution of the shield to the player's strength score at this level.</param>
public readonly record struct ShieldParams(float ShieldValue, int Strength);

/// <summary>Stats of the quiver at one upgrade level.</summary>
/// <param name="Slots">Number of random, normal, rare and epic slots, in this order.</param>
/// <param name="Capacity">Number of arrows per normal, rare and epic slot, in this order.</param>
public sealed record QuiverParams([property: Length(4, 4)] IReadOnlyList<int> Slots, [property: Length(3, 3)] IReadOnlyList<int> Capacity)
{
    [JsonIgnore] public int TotalSlots => Slots.Sum();
}

/// <summary>Stats of the flag at one upgrade level.</summary>
/// <param name="ExpBonus">Multiplier for the experience that the player gains from battles.</param>
public readonly record struct FlagParams([property: Range(1.0, 100.0)] float ExpBonus);
