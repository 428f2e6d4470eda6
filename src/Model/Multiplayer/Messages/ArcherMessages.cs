using Kelthorn.Arrows;
using Kelthorn.Battle;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

// What the two games tell each other about their archers; ObstData and BirdData say where transporters and birds are at that moment.

public readonly record struct ArcherBeginAimData(Location Loc, SerData[]? ObstData, SerData[]? BirdData);

/// <param name="ArrowPos">Where the arrow starts.</param>
public readonly record struct ArcherShotData(Location Loc, float Pull, float Aim, Pos3D ArrowPos, SerData[]? ObstData, SerData[]? BirdData);

public readonly record struct OnArrowChangedData(Location Loc, ArrowheadType Arrow);

/// <param name="PartNum">The hit box among those of the body; -1 for none.</param>
public readonly record struct OnDmgDoneToArcherData(Location Loc, Damage Damage, DamageData Data, BodyPart Part, int PartNum);

public readonly record struct OnRestorArcherHealthData(Location Loc, float Value);

public readonly record struct OnInteractWithArcherData(Location Loc, ElectroAction Value);

/// <param name="SubData">The effect's own record; missing for one that needs none.</param>
public readonly record struct OnPostEffectAddedData(Location Loc, PostEffectStuff Stuff, byte[]? SubData);

public readonly record struct OnPostEffectTransferedData(Location From, Location To, uint ID);

public readonly record struct OnRemoveAllPostEffectsData(Location From);

public readonly record struct OnForceEndPostEffectsData(Location From);
