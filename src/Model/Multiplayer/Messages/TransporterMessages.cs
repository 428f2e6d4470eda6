using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>Current position of an obstacle that moves continuously along a route.</summary>
/// <param name="PivotID">ID of the most recently reached pivot (a point on the route).</param>
/// <param name="StateTime">Time since the current step began, in seconds.</param>
/// <param name="StateType">The obstacle's current activity: moving, rotating or waiting.</param>
public readonly record struct RealTimeTransporterData(uint PivotID, float StateTime, PivotStepType StateType);

/// <summary>Random coordinates that an obstacle moves between, in world units relative to its place in the level.</summary>
public readonly record struct DiffusionStartData(float[] X, float[] Y);

/// <summary>Current position of an obstacle that moves between random points.</summary>
/// <param name="CurPos">Position in world units, relative to the obstacle's place in the level.</param>
/// <param name="Iteration">Index of the current move, which determines the next point.</param>
public readonly record struct DiffusionTurnData(Pos2D CurPos, int Iteration);
