using System.ComponentModel.DataAnnotations;
using System.Text.Json.Serialization;

namespace Kelthorn.Battle;

// What an archer has on one level of a thing. Strength is the level's part of the player's strength.

public readonly record struct CharParams([property: Range(1.0, 10000.0)] float Health, int Strength);

public readonly record struct BowParams([property: Range(1.0, 100.0)] float Force, float Accur, float Aim, float Damage, int Strength);

public readonly record struct ShieldParams(float ShieldValue, int Strength);

/// <param name="Slots">Places by <see cref="Arrows.QuiverSlotType"/>, from Random on.</param>
/// <param name="Capacity">Arrows of a normal, a rare and an epic kind that go into a place.</param>
public sealed record QuiverParams([property: Length(4, 4)] IReadOnlyList<int> Slots, [property: Length(3, 3)] IReadOnlyList<int> Capacity)
{
    [JsonIgnore] public int TotalSlots => Slots.Sum();
}

/// <param name="ExpBonus">Experience after a battle is multiplied by it.</param>
public readonly record struct FlagParams([property: Range(1.0, 100.0)] float ExpBonus);
