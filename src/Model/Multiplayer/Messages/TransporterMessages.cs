using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

// Where what carries the obstacles is, for the other player's game.

/// <param name="PivotID">Of the stop on its route that it stands at or comes from.</param>
/// <param name="StateTime">Since it began what it does there.</param>
/// <param name="StateType">What that is.</param>
public readonly record struct RealTimeTransporterData(uint PivotID, float StateTime, PivotStepType StateType);

/// <summary>All places between which one wanders.</summary>
public readonly record struct DiffusionStartData(float[] X, float[] Y);

/// <param name="CurPos">Where it is.</param>
/// <param name="Iteration">Which of its ways that is.</param>
public readonly record struct DiffusionTurnData(Pos2D CurPos, int Iteration);
