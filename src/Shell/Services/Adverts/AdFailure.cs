namespace Kelthorn.Services;

/// <summary>Why an advert couldn't be loaded or shown.</summary>
public sealed record AdFailure(
    string Code, string Message, string AdUnitId = AdErrors.NoAdUnitIdMessage, string AdNetwork = AdErrors.NoAdNetworkMessage);
