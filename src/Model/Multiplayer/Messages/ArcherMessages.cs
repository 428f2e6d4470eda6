using Kelthorn.Arrows;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Message sent when an archer begins to aim.</summary>
/// <param name="Loc">The archer.</param>
/// <param name="ObstData">Current positions of the moving obstacles.</param>
/// <param name="BirdData">Current positions of the birds.</param>
public readonly record struct ArcherBeginAimData(Location Loc, SerData[]? ObstData, SerData[]? BirdData);

/// <summary>
/// Message sent when an archer shoots. Also sent when the turn's shot timer starts, with only <see cref="ObstData"/> and
/// <see cref="BirdData"/> set.
/// </summary>
/// <param name="Loc">The archer.</param>
/// <param name="Pull">How far the bow is drawn, from 0 to 1.</param>
/// <param name="Aim">Direction of the shot, from 0 (straight down) to 1 (straight up).</param>
/// <param name="ArrowPos">Start position of the arrow.</param>
/// <param name="ObstData">Current positions of the moving obstacles.</param>
/// <param name="BirdData">Current positions of the birds.</param>
public readonly record struct ArcherShotData(Location Loc, float Pull, float Aim, Pos3D ArrowPos, SerData[]? ObstData, SerData[]? BirdData);

/// <summary>Message sent when an archer selects another arrow.</summary>
public readonly record struct OnArrowChangedData(Location Loc, ArrowheadType Arrow);

/// <summary>Message sent when an archer takes damage.</summary>
/// <param name="Loc">The archer.</param>
/// <param name="Damage">Damage before the multiplier for the hit body part is applied.</param>
/// <param name="Data">Position, force and source of the hit.</param>
/// <param name="Part">The body part that was hit.</param>
/// <param name="PartNum">Index of the body part's hit box, or -1 if the damage isn't limited to one part.</param>
public readonly record struct OnDmgDoneToArcherData(Location Loc, Damage Damage, DamageData Data, BodyPart Part, int PartNum);

/// <summary>Message sent when an archer gains health, or loses health without being hit.</summary>
/// <param name="Loc">The archer.</param>
/// <param name="Value">Health that the archer gains. Negative if the archer loses health.</param>
public readonly record struct OnRestorArcherHealthData(Location Loc, float Value);

/// <summary>Message sent when an archer gets an electric shock.</summary>
public readonly record struct OnInteractWithArcherData(Location Loc, ElectroAction Value);

/// <summary>Message sent when an archer gets a status effect.</summary>
/// <param name="Loc">The archer.</param>
/// <param name="Stuff">Properties that all status effects have.</param>
/// <param name="SubData">Serialized data for this kind of effect, or null if it needs none.</param>
public readonly record struct OnPostEffectAddedData(Location Loc, PostEffectStuff Stuff, byte[]? SubData);

/// <summary>Message sent when a status effect passes to another archer.</summary>
/// <param name="From">The archer who had the effect.</param>
/// <param name="To">The archer who gets the effect.</param>
/// <param name="ID">ID of the effect.</param>
public readonly record struct OnPostEffectTransferedData(Location From, Location To, uint ID);

/// <summary>Message sent when an archer loses all status effects.</summary>
public readonly record struct OnRemoveAllPostEffectsData(Location From);

/// <summary>Message sent when all status effects of an archer are shortened by one turn.</summary>
public readonly record struct OnForceEndPostEffectsData(Location From);
