namespace Kelthorn.Engine;

/// <summary>The point in a frame at which a waiting routine continues.</summary>
internal enum RoutinePhase { Frame, EndOfFrame }
