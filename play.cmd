@echo off
rem Builds the game when something has changed, and starts it. Arguments go to the game.
setlocal
set DOTNET_NOLOGO=1
where dotnet >nul 2>nul
if errorlevel 1 (
	echo The .NET 10 SDK is needed: see README.md
	pause
	exit /b 1
)
if not exist "%~dp0out" mkdir "%~dp0out"
echo Building the game. The first time this takes a minute or two ...
rem For x64 on every machine: ARM ones run that too. It brings its own runtime, as theirs may be another kind.
dotnet publish "%~dp0src\desktop" -c Release -r win-x64 --self-contained true -p:PublishReadyToRun=true -o "%~dp0out\game" -v q --nologo >"%~dp0out\build.log" 2>&1
if errorlevel 1 (
	type "%~dp0out\build.log"
	pause
	exit /b 1
)
start "" "%~dp0out\game\penalty.exe" %*
