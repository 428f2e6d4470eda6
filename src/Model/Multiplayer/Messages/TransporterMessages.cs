using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Current position of an obstacle that moves continuously along a route.</summary>
/// <param name="PivotID">ID of the pivot at which the obstacle is, or which it left last.</param>
/// <param name="StateTime">Time since the current step began, in seconds.</param>
/// <param name="StateType">The current step.</param>
public readonly record struct RealTimeTransporterData(uint PivotID, float StateTime, PivotStepType StateType);

/// <summary>Random coordinates of the points between which an obstacle moves, relative to its spot and in world units.</summary>
public readonly record struct DiffusionStartData(float[] X, float[] Y);

/// <summary>Current position of an obstacle that moves between random points.</summary>
/// <param name="CurPos">Position relative to the obstacle's spot, in world units.</param>
/// <param name="Iteration">Number of the current move, which determines the next point.</param>
public readonly record struct DiffusionTurnData(Pos2D CurPos, int Iteration);
