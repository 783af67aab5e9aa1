function OnInit()
	play(self, "starsTrail")
end
