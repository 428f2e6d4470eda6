namespace Morvek.Common;

/// <summary>Thrown when a required object is missing from the loaded scenes.</summary>
public sealed class MissingObjectException(string message) : Exception(message);
