using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;

namespace Kelthorn.Battle;

/// <summary>Stats of the heart, the upgrade that determines an archer's health, at one level.</summary>
/// <param name="Health">Maximum health.</param>
/// <param name="Strength">How much this level adds to the player's strength.</param>
public readonly record struct CharParams([property: Range(1.0, 10000.0)] float Health, int Strength);

/// <summary>Stats of a bow at one level.</summary>
/// <param name="Force">Launch speed of an arrow from a fully drawn bow.</param>
/// <param name="Accur">Accuracy. Has no effect at present.</param>
/// <param name="Aim">Number of dots in the aim preview, which shows the arrow's path.</param>
/// <param name="Damage">Damage of the bow, which is added to the arrow's damage.</param>
/// <param name="Strength">How much this level adds to the player's strength.</param>
public readonly record struct BowParams([property: Range(1.0, 100.0)] float Force, float Accur, float Aim, float Damage, int Strength);

/// <summary>Stats of a shield at one level.</summary>
/// <param name="ShieldValue">Damage that the shield can take.</param>
/// <param name="Strength">How much this level adds to the player's strength.</param>
public readonly record struct ShieldParams(float ShieldValue, int Strength);

/// <summary>Stats of a quiver at one level.</summary>
/// <param name="Slots">Number of random, normal, rare and epic slots, in this order.</param>
/// <param name="Capacity">Number of arrows that a normal, a rare and an epic slot hold, in this order.</param>
public sealed record QuiverParams([property: Length(4, 4)] IReadOnlyList<int> Slots, [property: Length(3, 3)] IReadOnlyList<int> Capacity)
{
    [JsonIgnore] public int TotalSlots => Slots.Sum();
}

/// <summary>Stats of a flag at one level.</summary>
/// <param name="ExpBonus">Multiplier for the experience that the player gains in a battle.</param>
public readonly record struct FlagParams([property: Range(1.0, 100.0)] float ExpBonus);
